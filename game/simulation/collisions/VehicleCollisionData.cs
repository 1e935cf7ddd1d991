using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>How a vehicle fares in collisions. It never changes during a match.</summary>
public struct VehicleCollisionData : IComponent
{
    public VehicleSizes SizeCategory;

    /// <summary>The longest stun by a collision, in seconds.</summary>
    public float StunTime;

    public KnockBackVsEnvironmentData KnockBackVsEnvironment;
    public KnockBackVsVehicleData KnockBackVsVehicle;
    public CollisionInteractionTable InteractionsTable;
}

/// <summary>The knock-back by walls. Each part goes from its least to its most with the speed of the impact.</summary>
public struct KnockBackVsEnvironmentData
{
    public Vector2 BackForce;
    public Vector2 UpForce;
    public Vector2 AngularVelocity;
}

/// <summary>The knock-back by other vehicles. Each part goes from its least to its most with the speed of the impact.</summary>
public struct KnockBackVsVehicleData
{
    public Vector2 BackForce;
    public Vector2 UpForce;
    public Vector2 AngularVelocity;

    /// <summary>How far a lighter vehicle is pushed aside, in radians.</summary>
    public float SideForceAngle;

    /// <summary>How much stronger a level is than the one below.</summary>
    public float LevelMultiplier;
}

public static class VehicleCollisionDataExtensions
{
    /// <summary>The row for a size class; the one for M where there is no such class.</summary>
    public static CollisionInteraction GetCollisionInteractionAgainst(this in CollisionInteractionTable table, VehicleSizes size) =>
        size switch
        {
            VehicleSizes.XS => table.againstXS,
            VehicleSizes.S => table.againstS,
            VehicleSizes.L => table.againstL,
            VehicleSizes.XL => table.againstXL,
            _ => table.againstM,
        };

    /// <summary>Puts a row where its size class belongs.</summary>
    public static void CopyData(this ref CollisionInteractionTable table, in CollisionInteraction interaction)
    {
        switch (interaction.AgainstSizeCategory)
        {
            case VehicleSizes.XS:
                table.againstXS = interaction;
                break;
            case VehicleSizes.S:
                table.againstS = interaction;
                break;
            case VehicleSizes.M:
                table.againstM = interaction;
                break;
            case VehicleSizes.L:
                table.againstL = interaction;
                break;
            case VehicleSizes.XL:
                table.againstXL = interaction;
                break;
        }
    }
}
