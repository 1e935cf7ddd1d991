namespace Orvane.Flow;

public enum LinkType
{
    /// <summary>The sender leaves.</summary>
    Transition,

    /// <summary>The sender stays, as long as all links of the port are of this type.</summary>
    Signal,
}

/// <summary>Where a signal goes on from a port.</summary>
/// <param name="TargetState">The state that owns the target port.</param>
/// <param name="TargetPoint">The identity of the target port, not its index.</param>
/// <param name="TargetPointIsEntry">Whether it is an input port; otherwise it is an output port of the parent.</param>
/// <param name="LinkType">What becomes of the sender.</param>
public sealed record Link(State TargetState, int TargetPoint, bool TargetPointIsEntry, LinkType LinkType);
