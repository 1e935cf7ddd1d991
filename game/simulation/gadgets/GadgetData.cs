using System.Collections.Immutable;
using System.Numerics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>What a gadget does, in the figures that the rules calculate with. Times are in seconds.</summary>
public sealed record GadgetData
{
    /// <summary>Stands for a duration or a number of shots that has no end.</summary>
    public const int NoLimit = -1;

    /// <summary>What the gadget's file is called.</summary>
    public string Name { get; init; } = "";

    public float Cooldown { get; init; }

    /// <summary>How long an activation lasts at most.</summary>
    public float Duration { get; init; } = NoLimit;

    /// <summary>The shots of an activation.</summary>
    public int NumShoots { get; init; } = NoLimit;

    public float TimeBetweenShoot { get; init; }

    public float TimeToReloadShoot { get; init; }

    /// <summary>Whether an activation goes on without the trigger.</summary>
    public bool AutoShoot { get; init; }

    /// <summary>Whether only shots at a target are fired and counted.</summary>
    public bool ShootCountOnSuccessfulHit { get; init; }

    public float AngleToTargetPriority { get; init; }

    public float TargetHeightPriority { get; init; }

    public Vector2 MaxAimingOffsetRotation { get; init; }

    /// <summary>The first one that a target is in counts.</summary>
    public ImmutableArray<GadgetDetectionArea> DetectionAreas { get; init; } = [];

    /// <summary>The kind of stun that a hit puts on its target.</summary>
    public int StunnedDataId { get; init; }

    public DamageData DamageData { get; init; }

    public ImpulseData ImpulseData { get; init; }

    public GadgetProjectileData ProjectileData { get; init; } = new();

    public bool IsShootingTimeBased => Duration > 0;

    public bool IsShootingCountBased => NumShoots > 0;
}

/// <summary>A cone in which a gadget sees targets. Places and directions are in the vehicle's own space.</summary>
public sealed record GadgetDetectionArea
{
    public Vector3 Position { get; init; }

    public float RangeMin { get; init; }

    public float RangeMax { get; init; }

    public Quaternion LookAtRotation { get; init; } = Quaternion.Identity;

    /// <summary>From the middle line to the edge, in radians.</summary>
    public float RangeAngle { get; init; }

    public AreaType Type { get; init; }

    public DistanceCheckType CheckType { get; init; }

    public enum AreaType
    {
        Attack = 0,

        /// <summary>Too far for the gadget, but worth driving nearer.</summary>
        Approach = 1,
    }

    public enum DistanceCheckType
    {
        Spherical = 0,

        /// <summary>Heights don't count.</summary>
        Flat = 1,
    }
}

/// <summary>What a gadget launches, and from where.</summary>
public sealed record GadgetProjectileData
{
    /// <summary>None for a gadget that acts on its target directly.</summary>
    public Hash128 ProjectilePrefabGuid { get; init; }

    /// <summary>About which point of the vehicle the barrel turns.</summary>
    public Vector3 SpawnRoot { get; init; }

    /// <summary>The muzzle, seen from there along the barrel.</summary>
    public Vector3 SpawnOffset { get; init; }

    public Quaternion SpawnRotation { get; init; } = Quaternion.Identity;

    public RotationMode RotationType { get; init; }

    /// <summary>Whether the barrel stays level when the vehicle climbs.</summary>
    public bool KeepBarrelHorizon { get; init; }

    public enum RotationMode
    {
        Static = 0,
        RotateTowardsTarget = 1,
    }
}
