namespace Zell.Halcyon.Net;

/// <summary>What a record is built on: the newest one that both ends have, and what that has become since if it went on changing.</summary>
internal struct HcNetBasis<TSnapshot> where TSnapshot : unmanaged, IHcNetEntitySnapshotData
{
    internal TSnapshot Newest;

    /// <summary>The one before the newest. Without it everything counts as changing.</summary>
    internal TSnapshot? Older;
    internal TSnapshot Foretold;

    /// <summary>How long ago the newest was taken down; 0 when there is none.</summary>
    internal readonly uint TicksUntil(uint tick) => Newest.Tick == 0 ? 0 : unchecked(tick - Newest.Tick);
}
