using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a projectile at a tick.</summary>
public struct ProjectileSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public HcNetEntityReference ProjectileOwnerValueValue;

    public int ProjectileTypeIdentifierValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a projectile.</summary>
public struct ProjectileNetSpawnRequest : IHcNetEntitySpawnRequest<ProjectileSnapshotData>
{
    public int NetEntId { get; set; }

    public ProjectileSnapshotData Snapshot { get; set; }
}
