using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>Where an entity is in its world.</summary>
public struct Translation : IComponent
{
    public Vector3 Value;
}
