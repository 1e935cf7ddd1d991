namespace Zell.Clankers.Simulation;

/// <summary>How a vehicle fares when it meets one of a size class.</summary>
public record struct CollisionInteraction
{
    public VehicleSizes AgainstSizeCategory;
    public ImpactFeedbackLevels ImpactFeedbackLevel;
    public KnockBackLevels KnockBackLevel;
    public SpeedReductionLevels SpeedReductionLevel;
}

public enum KnockBackLevels
{
    /// <summary>None at all.</summary>
    Level1 = 0,

    Level2 = 1,
    Level3 = 2,
}

public enum SpeedReductionLevels
{
    /// <summary>None at all.</summary>
    Level1 = 0,

    Level2 = 1,
    Level3 = 2,
    Level4 = 3,

    /// <summary>A full stop.</summary>
    Level5 = 4,
}

public enum ImpactFeedbackLevels
{
    Level1 = 0,
    Level2 = 1,
    Level3 = 2,
    Level4 = 3,
    Level5 = 4,
}

/// <summary>One row per size class.</summary>
public struct CollisionInteractionTable
{
    public CollisionInteraction againstXS;
    public CollisionInteraction againstS;
    public CollisionInteraction againstM;
    public CollisionInteraction againstL;
    public CollisionInteraction againstXL;
}
