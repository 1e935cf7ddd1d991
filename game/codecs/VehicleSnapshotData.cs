using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a vehicle at a tick.</summary>
public struct VehicleSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public int VehicleTypeIdentifierValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a vehicle.</summary>
public struct VehicleNetSpawnRequest : IHcNetEntitySpawnRequest<VehicleSnapshotData>
{
    public int NetEntId { get; set; }

    public VehicleSnapshotData Snapshot { get; set; }
}
