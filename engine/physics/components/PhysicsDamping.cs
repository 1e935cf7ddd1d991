using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>The share of its speed and of its spin that an entity loses in a second.</summary>
public struct PhysicsDamping : IComponent
{
    public float Linear;
    public float Angular;
}
