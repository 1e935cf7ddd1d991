using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>How a kind of vehicle fares in collisions.</summary>
public sealed class VehicleCollisionConfiguration : DataAsset
{
    public VehicleSizes SizeCategory;
    public KnockBackVsVehicleConfiguration knockBackVsVehicle = new();
    public KnockBackVsEnvironmentConfiguration knockBackVsEnvironment = new();

    /// <summary>The longest stun by a collision, in seconds.</summary>
    public float StunTime = 1;

    /// <summary>A row per size class; of two for the same class the later counts. A class without one does it no harm.</summary>
    public CollisionInteraction[] InteractionsTable =
        [.. Enum.GetValues<VehicleSizes>().Select(size => new CollisionInteraction { AgainstSizeCategory = size })];

    public VehicleCollisionData ToComponentData()
    {
        CollisionDataUtils.AssertNumSpeedReductionLevels();
        var data = new VehicleCollisionData
        {
            SizeCategory = SizeCategory,
            StunTime = StunTime,
            KnockBackVsEnvironment = knockBackVsEnvironment.ToComponentData(),
            KnockBackVsVehicle = knockBackVsVehicle.ToComponentData(),
        };
        foreach (var interaction in InteractionsTable)
        {
            data.InteractionsTable.CopyData(interaction);
        }

        return data;
    }
}

/// <summary>The least and the most of something.</summary>
public struct RangedFloat
{
    public float MinValue;
    public float MaxValue;

    public readonly Vector2 ToVector() => new(MinValue, MaxValue);
}

/// <summary>How a vehicle is thrown back: from the least to the most, by the speed of the impact.</summary>
public abstract class KnockBackConfiguration
{
    public RangedFloat BackForce;
    public RangedFloat UpForce;
    public RangedFloat AngularVelocity;
}

public sealed class KnockBackVsEnvironmentConfiguration : KnockBackConfiguration
{
    public KnockBackVsEnvironmentData ToComponentData() => new()
    {
        BackForce = BackForce.ToVector(),
        UpForce = UpForce.ToVector(),
        AngularVelocity = AngularVelocity.ToVector(),
    };
}

public sealed class KnockBackVsVehicleConfiguration : KnockBackConfiguration
{
    /// <summary>How far the vehicle is pushed aside by one that it does not push back as hard, in degrees.</summary>
    public float SideForceAngle = 45;

    /// <summary>How much stronger a level of knock-back is than the one below.</summary>
    public float LevelMultiplier = 1;

    public KnockBackVsVehicleData ToComponentData() => new()
    {
        BackForce = BackForce.ToVector(),
        UpForce = UpForce.ToVector(),
        AngularVelocity = AngularVelocity.ToVector(),
        SideForceAngle = SideForceAngle * Scalar.DegreesToRadians,
        LevelMultiplier = LevelMultiplier,
    };
}
