namespace Zell.Halcyon.Net;

/// <summary>
/// The replicated state of one entity at a tick. A record is a struct of whole numbers: first the tick, then 32-bit numbers
/// only, so that <see cref="HcNetSnapshotCodec"/> can send any record as its differences from an older one.
/// </summary>
public interface IHcNetEntitySnapshotData : IHcNetSnapshot
{
    /// <summary>The places of the numbers that stay at home, counted from the one behind the tick.</summary>
    static virtual ReadOnlySpan<int> Unsent => [];
}
