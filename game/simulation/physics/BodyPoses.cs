using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

internal static class BodyPoses
{
    /// <summary>
    /// Where an entity is in this tick. Its components tell that too, but on a client, which computes several ticks at a time, they
    /// follow the body only in the last of them.
    /// </summary>
    public static RigidPose PoseOf(this EntityManager entities, Entity entity, PhysicsWorld physics) =>
        entities.TryRead<HcRigidbodyIndex>(entity, out var body) && (uint)body.index < (uint)physics.BodyCount
            ? physics.Bodies[body.index].Pose
            : new RigidPose(entities.Read<Translation>(entity).Value, entities.Read<Rotation>(entity).Value);
}
