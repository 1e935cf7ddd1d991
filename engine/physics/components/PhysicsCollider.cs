using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>The shape that others touch.</summary>
public struct PhysicsCollider : IComponent
{
    public Collider? Value;
}
