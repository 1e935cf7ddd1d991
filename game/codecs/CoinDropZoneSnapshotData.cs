using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a drop zone at a tick.</summary>
public struct CoinDropZoneSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public int ScoreComponentValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a drop zone.</summary>
public struct CoinDropZoneNetSpawnRequest : IHcNetEntitySpawnRequest<CoinDropZoneSnapshotData>
{
    public int NetEntId { get; set; }

    public CoinDropZoneSnapshotData Snapshot { get; set; }
}
