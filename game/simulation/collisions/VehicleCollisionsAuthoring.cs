/*
 * Bakes the configured collision data and an empty status onto a vehicle's entity, both of which
 * VehicleCollisionSystem queries for; without a configuration it reports a failure and adds
 * neither.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

public sealed class VehicleCollisionsAuthoring : Authoring
{
    public VehicleCollisionConfiguration collisionConfiguration = null!;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (collisionConfiguration is null)
        {
            context.Fail("A vehicle needs a collisionConfiguration.");
            return;
        }

        entities.Add(entity, collisionConfiguration.ToComponentData());
        entities.Add<VehicleCollisionStatus>(entity);
    }
}
