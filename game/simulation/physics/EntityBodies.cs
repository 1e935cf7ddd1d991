using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// The way from an entity to where it is in this tick, and to what can be pushed. Predicted rules ask here and nowhere else: the
/// entity's own components follow the body only in the last of the up to 13 ticks that a client computes at a time. On a server
/// they lag as well, but only for the tick in which a vehicle is put on its spawn point.
/// </summary>
public static class EntityBodies
{
    /// <summary>The entity's body. One that doesn't exist is an answer, too: what was destroyed meanwhile has none.</summary>
    public static Body BodyOf(this EntityManager entities, Entity entity, PhysicsWorld physics) =>
        entities.TryRead<HcRigidbodyIndex>(entity, out var body) ? body.In(physics) : new Body(physics, physics.IndexOf(entity));

    /// <summary>Where an entity is, also one without a body.</summary>
    public static RigidPose PoseOf(this EntityManager entities, Entity entity, PhysicsWorld physics) =>
        entities.TryRead<HcRigidbodyIndex>(entity, out var index) && index.In(physics) is { Exists: true } body
            ? body.Pose
            : new RigidPose(entities.Read<Translation>(entity).Value, entities.Read<Rotation>(entity).Value);
}
