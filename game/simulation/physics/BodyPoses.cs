using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

internal static class BodyPoses
{
    /// <summary>
    /// Where an entity is in this tick. Every predicted rule that measures distances asks here, so that server and clients agree.
    /// The entity's own components won't do: a client computes up to 13 ticks at a time, and they follow the body only in the last
    /// of them. On a server they lag as well, but only for the tick in which a vehicle is put on its spawn point.
    /// </summary>
    public static RigidPose PoseOf(this EntityManager entities, Entity entity, PhysicsWorld physics) =>
        entities.TryRead<HcRigidbodyIndex>(entity, out var body) && (uint)body.index < (uint)physics.BodyCount
            ? physics.Bodies[body.index].Pose
            : new RigidPose(entities.Read<Translation>(entity).Value, entities.Read<Rotation>(entity).Value);
}
