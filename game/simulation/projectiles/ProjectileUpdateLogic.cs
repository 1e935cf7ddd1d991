using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>How a projectile flies.</summary>
public static class ProjectileUpdateLogic
{
    /// <summary>Turns a projectile towards a point, some of the way or all of it.</summary>
    public static void UpdateHoming(in ProjectileComponent projectile, ref Rotation rotation, Vector3 position, Vector3 target)
    {
        var data = projectile.ProjectileData;
        var share = data.HomingEffectiveness * (data.HomingEffectivenessCurve?.Evaluate(projectile.LifeTimePercent) ?? 1);
        rotation.Value = Quaternion.Between(rotation.Value, Quaternion.LookRotation(target - position), share);
    }

    /// <summary>The end of the way that a projectile flies in a tick if nothing stops it.</summary>
    public static Vector3 GetNextPosition(in ProjectileComponent projectile, Vector3 position, Quaternion rotation, float deltaTime)
    {
        var data = projectile.ProjectileData;
        var speed = data.Speed * (data.SpeedOverTimeCurve?.Evaluate(projectile.LifeTimePercent) ?? 1);
        return position + (rotation.Forward() * (speed * deltaTime));
    }

    /// <summary>Moves a projectile up to the first thing on its way that it may hit, which ends its life.</summary>
    public static void UpdateMovement(
        ref ProjectileComponent projectile,
        ref Translation translation,
        in Rotation rotation,
        Entity owner,
        PhysicsWorld physics,
        EntityManager entities,
        float deltaTime)
    {
        var start = translation.Value;
        translation.Value = GetNextPosition(projectile, start, rotation.Value, deltaTime);
        if (physics.ColliderCast(projectile.ProjectileData.Collider, start, translation.Value, out var hit)
            && CanProjectileCollideWithEntity(owner, hit.Entity, entities))
        {
            translation.Value = hit.Position;
            projectile.CollidedEntity = hit.Entity;
            projectile.LifeTime = 0;
        }
    }

    /// <summary>Lets a projectile grow older, and explode at the end of its life.</summary>
    public static void UpdateLifeTime(
        ref ProjectileComponent projectile,
        in Translation translation,
        in Rotation rotation,
        in ProjectileStunData stunData,
        in HcNetEntityReference owner,
        in ExplosionSystem.Requester explosions,
        float deltaTime)
    {
        projectile.LifeTime -= deltaTime;
        if (projectile.LifeTime <= 0)
        {
            explosions.Request(new ExplosionRequest
            {
                OriginEntity = owner,
                TargetEntity = projectile.CollidedEntity,
                Position = translation.Value,
                Direction = rotation.Value.Forward(),
                Radius = projectile.ProjectileData.TargetDetectionRadius,
                Effect = stunData,
            });
        }
    }

    /// <summary>A projectile flies through its owner and his team.</summary>
    public static bool CanProjectileCollideWithEntity(Entity owner, Entity hitEntity, EntityManager entities) =>
        hitEntity != owner && ExplosionLogic.ExplosionCanAffectEntity(owner, hitEntity, entities);
}
