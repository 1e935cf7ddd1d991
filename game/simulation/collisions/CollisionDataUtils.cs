using System.Diagnostics;
using System.Numerics;

namespace Zell.Clankers.Simulation;

/// <summary>Reads the strength of a collision's effects from a vehicle's data.</summary>
public static class CollisionDataUtils
{
    public const int NumSpeedReductionLevels = 5;

    /// <summary>Reminds whoever adds a level to count it above. Only debug builds ask.</summary>
    [Conditional("DEBUG")]
    public static void AssertNumSpeedReductionLevels() =>
        Debug.Assert(Enum.GetValues<SpeedReductionLevels>().Length == NumSpeedReductionLevels, "The number of levels has changed.");

    /// <summary>The value at a share of a range, which may lie beyond its ends.</summary>
    public static float GetMinMaxLerp(Vector2 minMax, float percent) => minMax.X + ((minMax.Y - minMax.X) * percent);

    public static float GetPushBackForce(in KnockBackVsEnvironmentData data, float percent) => GetMinMaxLerp(data.BackForce, percent);

    public static float GetPushBackForce(in KnockBackVsVehicleData data, float percent) => GetMinMaxLerp(data.BackForce, percent);

    public static float GetPushUpForce(in KnockBackVsEnvironmentData data, float percent) => GetMinMaxLerp(data.UpForce, percent);

    public static float GetPushUpForce(in KnockBackVsVehicleData data, float percent) => GetMinMaxLerp(data.UpForce, percent);

    public static float GetAngularVelocity(in KnockBackVsEnvironmentData data, float percent) =>
        GetMinMaxLerp(data.AngularVelocity, percent);

    public static float GetAngularVelocity(in KnockBackVsVehicleData data, float percent) => GetMinMaxLerp(data.AngularVelocity, percent);

    public static KnockBackLevels GetKnockBackLevelAgainst(in VehicleCollisionData data, VehicleSizes againstSize) =>
        data.InteractionsTable.GetCollisionInteractionAgainst(againstSize).KnockBackLevel;

    /// <summary>0 for the first level, 1 for the second, and from there on by the vehicle's own measure.</summary>
    public static float GetKnockBackScale(in KnockBackVsVehicleData data, KnockBackLevels level) =>
        level == KnockBackLevels.Level1 ? 0 : (((int)level - 1) * data.LevelMultiplier) + 1;

    /// <summary>The share of its speed that the vehicle loses.</summary>
    public static float GetSpeedReductionScaleAgainst(in VehicleCollisionData data, VehicleSizes againstSize) =>
        (float)data.InteractionsTable.GetCollisionInteractionAgainst(againstSize).SpeedReductionLevel / (NumSpeedReductionLevels - 1);

    public static ImpactFeedbackLevels GetImpactFeedbackLevelAgains(in VehicleCollisionData data, VehicleSizes againstSize) =>
        data.InteractionsTable.GetCollisionInteractionAgainst(againstSize).ImpactFeedbackLevel;
}
