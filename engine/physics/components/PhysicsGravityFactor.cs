using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>How much of the world's gravity pulls at an entity; all of it without this component.</summary>
public struct PhysicsGravityFactor : IComponent
{
    public float Value;
}
