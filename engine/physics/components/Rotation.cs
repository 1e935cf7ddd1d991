using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>How an entity is turned in its world.</summary>
public struct Rotation : IComponent
{
    public Quaternion Value;
}
