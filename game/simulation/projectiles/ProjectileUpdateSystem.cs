using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Lets projectiles fly, and explode when they hit something or come to the end of their life.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class ProjectileUpdateSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query projectiles = world.Query<ProjectileComponent, ProjectileOwner, ProjectileStunData>()
        .With<ProjectileTargetComponent, Translation, Rotation>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        foreach (var row in projectiles)
        {
            if (row.Has<HcNetPredictedEntitySpawn>() && CurrentTick < row.Read<HcNetPredictedEntitySpawn>().spawnedTick)
            {
                // A client computes ticks anew in which it had not launched the projectile yet.
                continue;
            }

            // On a client one that has exploded stays, out of play, until the server takes it away. That holds for the client's own
            // shots as well: the server's word of them, which comes later, would make them explode a second time.
            ref var projectile = ref row.Write<ProjectileComponent>();
            if (IsAuthoritative || projectile.LifeTime > 0)
            {
                Fly(row, ref projectile);
            }

            if (projectile.LifeTime <= 0 && IsAuthoritative)
            {
                Barrier.Commands.Destroy(row.Entity);
            }
        }
    }

    private void Fly(in Row row, ref ProjectileComponent projectile)
    {
        ref var translation = ref row.Write<Translation>();
        ref var rotation = ref row.Write<Rotation>();
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        var target = row.Read<ProjectileTargetComponent>().Value.entity;
        if (projectile.ProjectileData.Homing && Entities.Has<Translation>(target))
        {
            ProjectileUpdateLogic.UpdateHoming(projectile, ref rotation, translation.Value, Entities.PoseOf(target, physics).Position);
        }

        var owner = row.Read<ProjectileOwner>().Value;
        ProjectileUpdateLogic.UpdateMovement(ref projectile, ref translation, rotation, owner.entity, physics, Entities, FixedDeltaTime);
        var explosions = World.System<ExplosionSystem>().CreateRequester();
        ProjectileUpdateLogic.UpdateLifeTime(
            ref projectile, translation, rotation, row.Read<ProjectileStunData>(), owner, explosions, FixedDeltaTime);
    }
}
