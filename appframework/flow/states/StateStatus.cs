namespace Orvane.Flow;

/// <summary>Where a state is in its life, as tools see it.</summary>
public enum StateStatus
{
    /// <summary>A description, never a running state.</summary>
    Data,
    Unloaded,
    Loading,
    LoadingChildren,
    Unloading,
    UnloadingChildren,
    Inactive,
    Active,
}
