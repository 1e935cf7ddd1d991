using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>A kind of projectile.</summary>
public sealed class ProjectileConfiguration : DataAsset
{
    public ProjectileBasicMovementConfiguration movement = new();
    public ProjectileHomingConfiguration homing = new();
    public ProjectileEffectConfiguration effect = new();
    public ProjectileCollisionConfiguration collision = new();

    public ProjectileComponent ToComponentData() => new()
    {
        ProjectileData = new ProjectileData
        {
            MaxLifeTime = movement.maxLifeTime,
            Speed = movement.speed,
            SpeedOverTimeCurve = movement.changeSpeedOverTime ? movement.speedOverTimeCurve : null,
            Homing = homing.enabled,
            HomingEffectiveness = homing.effectiveness,
            HomingEffectivenessCurve = homing.CurveEnabled ? homing.effectivenessOverTimeCurve : null,
            TargetDetectionRadius = effect.RangeDetection,
            Collider = collision.CreateCollider(),
        },
        LifeTime = movement.maxLifeTime,
    };
}

/// <summary>Curves go from 0, the launch, to 1, the end of its life.</summary>
[Authored]
public sealed class ProjectileBasicMovementConfiguration
{
    public float maxLifeTime = 5;
    public float speed = 20;
    public bool changeSpeedOverTime;
    public Curve speedOverTimeCurve = Curve.Constant(1);
}

[Authored]
public sealed class ProjectileHomingConfiguration
{
    public bool enabled;

    /// <summary>The share of the way that it turns towards its target in each tick.</summary>
    public float effectiveness = 1;

    public bool changeEffectivenessOverTime;
    public Curve effectivenessOverTimeCurve = Curve.Constant(1);

    public bool CurveEnabled => enabled && changeEffectivenessOverTime;
}

[Authored]
public sealed class ProjectileEffectConfiguration
{
    /// <summary>Whether it also hits those that it only comes near.</summary>
    public bool enableRangeDetection;

    public float rangeDetection = 3;

    public float RangeDetection => enableRangeDetection ? rangeDetection : 0;
}

public enum ProjectileCollisionType
{
    Sphere = 0,

    /// <summary>A sphere at the middle of the projectile, whatever the offset, rotation and height say.</summary>
    Capsule = 1,
}

[Authored]
public sealed class ProjectileCollisionConfiguration
{
    public ProjectileCollisionType collisionType;
    public Vector3 offset;
    public Quaternion rotation = Quaternion.Identity;
    public float radius = 2;
    public float height;
    public PhysicsCategories belongsTo = PhysicsCategories.Everything;

    /// <summary>What stops it.</summary>
    public PhysicsCategories collidesWith = PhysicsCategories.Everything;

    public Collider CreateCollider() => Collider.Sphere(
        collisionType == ProjectileCollisionType.Sphere ? offset : Vector3.Zero,
        radius,
        new CollisionFilter((uint)belongsTo, (uint)collidesWith));
}
