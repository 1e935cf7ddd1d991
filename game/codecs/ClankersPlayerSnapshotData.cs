using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a player at a tick.</summary>
public struct ClankersPlayerSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public int HcOwnedByPlayerplayerIdValue;
    public int ClankersPlayerComponentreadyValue;
    public int TeamComponentValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create what it sees of a player.</summary>
public struct ClankersPlayerNetSpawnRequest : IHcNetEntitySpawnRequest<ClankersPlayerSnapshotData>
{
    public int NetEntId { get; set; }

    public ClankersPlayerSnapshotData Snapshot { get; set; }
}
