using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>The identity of a replicated entity: its id is the same in the server's world and in every client's.</summary>
public struct HcNetEntity : IComponent
{
    /// <summary>Given by the server, from 1 on; 0 until then.</summary>
    public int netEntId;

    /// <summary>The place of the entity's snapshots in the store of its kind; -1 until it has any.</summary>
    public int snapshotBufferIndex;

    public HcNetEntity(int netEntId, int snapshotBufferIndex = -1)
    {
        this.netEntId = netEntId;
        this.snapshotBufferIndex = snapshotBufferIndex;
    }

    /// <summary>What every new entity starts with.</summary>
    public static HcNetEntity Unresolved { get; } = new(0);
}
