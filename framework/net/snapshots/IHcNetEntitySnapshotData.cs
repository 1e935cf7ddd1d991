namespace Zell.Halcyon.Net;

/// <summary>
/// The replicated state of one entity at a tick. A record is a struct of whole numbers: first the tick, then 32-bit numbers
/// only, so that <see cref="HcNetSnapshotCodec"/> can send any record as its differences from an older one.
/// </summary>
public interface IHcNetEntitySnapshotData : IHcNetSnapshot
{
    /// <summary>The places of the numbers that stay at home, counted from the one behind the tick.</summary>
    static virtual ReadOnlySpan<int> Unsent => [];

    /// <summary>The places of the numbers that as a rule follow from the others, and then cost next to nothing.</summary>
    static virtual ReadOnlySpan<int> Derived => [];

    /// <summary>Sets the derived numbers of a record to what follows from the others.</summary>
    static virtual void Derive(Span<int> numbers)
    {
    }
}
