using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Makes an entity fly. Whoever launches it says whose it is and what it does.</summary>
public sealed class ProjectileAuthoring : Authoring
{
    public ProjectileConfiguration projectileConfiguration = null!;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (projectileConfiguration is null)
        {
            context.Fail("A projectile needs a projectileConfiguration.");
            return;
        }

        entities.Add(entity, projectileConfiguration.ToComponentData());
        entities.Add<ProjectileTargetComponent>(entity);
        entities.Add<ProjectileStunData>(entity);
        entities.Add<ProjectileTypeIdentifier>(entity);
        entities.Add<ProjectileOwner>(entity);
    }
}
