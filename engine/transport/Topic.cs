namespace Zell.Engine.Transport;

/// <summary>
/// What a number in an adaptive message is about. What is usual in one topic is rare in another, so each learns by itself. What has
/// changed lately is likely to go on changing: for that, most have a second topic behind the first.
/// </summary>
public enum Topic
{
    /// <summary>Whether a record is not that of the next entity.</summary>
    Neighbours,

    /// <summary>Whose record it is then.</summary>
    Numbers,

    /// <summary>What a record is built on.</summary>
    Baselines,

    /// <summary>What a new entity is.</summary>
    Kinds,

    /// <summary>Whether a record says anything new.</summary>
    Records,
    BusyRecords,

    /// <summary>What mostly stays as it was.</summary>
    States,
    BusyStates,

    /// <summary>How fast things move and spin.</summary>
    Speeds,
    BusySpeeds,

    /// <summary>Where things are and how they are turned.</summary>
    Poses,
    BusyPoses,

    /// <summary>What follows from other numbers, but for rounding.</summary>
    Remainders,
}
