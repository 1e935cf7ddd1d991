using System.Numerics;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Moves a scene object to where an entity's body will be in the next step.</summary>
public sealed class FollowEntity : EntityReference
{
    /// <summary>The share of the way that it goes in a frame: with 1 it is there at once, with 0 it stays.</summary>
    public float interpolation;

    protected override void UpdateSystem(EntityManager entityManager, Entity entity)
    {
        var time = Runtime.Current.Time.FixedDeltaTime;
        var velocity = entityManager.TryRead<PhysicsVelocity>(entity, out var moving) ? moving : default;
        var targetPos = entityManager.Read<Translation>(entity).Value + (velocity.Linear * time);
        var turn = Quaternion.FromEuler(velocity.Angular * (time * Scalar.RadiansToDegrees));
        var targetRot = turn * entityManager.Read<Rotation>(entity).Value;
        Transform.Position = Vectors.Lerp(Transform.Position, targetPos, interpolation);
        Transform.Rotation = Quaternion.Between(Transform.Rotation, targetRot, interpolation);
    }
}
