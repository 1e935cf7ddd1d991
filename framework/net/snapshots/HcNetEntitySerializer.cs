/*
 * Runs the server's half of replication: Initialize builds the server side of each kind,
 * SerializeEntities has each save the world's state for a tick, and SendSnapshots leaves the
 * messages to a sender that works on the same kinds and the same client map.
 */
using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <inheritdoc/>
/// <param name="kinds">The kinds, in the order that the client knows as well.</param>
public class HcNetEntitySerializer(IReadOnlyList<HcNetEntityKind> kinds) : IHcNetEntitySerializer
{
    private const int UsualEntityCount = 256;

    private HcNetServerEntityKind[] serverKinds = [];
    private HcNetSnapshotSender? sender;

    public IReadOnlyList<Type> EntityTypes { get; } = [.. kinds.Select(kind => kind.EntityType)];

    public HcNetEntityPriorityBufferClientMap PriorityBufferClientMap { get; private set; } = new(0, 0);

    /// <summary>What each client cares about. Without it they care about everything alike.</summary>
    public IHcNetEntityRelevanceCalculator? RelevanceCalculator { get; set; }

    public void Initialize(World world, IHcNetDriverConfiguration driverConfiguration)
    {
        serverKinds = [.. kinds.Select(kind => kind.CreateServerSide(world))];
        // Replaces the empty map made with the object, so a reference taken before this call is
        // not the one that the sender uses.
        PriorityBufferClientMap = new HcNetEntityPriorityBufferClientMap(driverConfiguration.ServerMaxSupportedPlayers, UsualEntityCount);
        sender = new HcNetSnapshotSender(world, serverKinds, PriorityBufferClientMap, driverConfiguration.ServerMaxSnapshotSize);
    }

    public void SerializeEntities(uint currentTick)
    {
        foreach (var kind in serverKinds)
        {
            kind.Save(currentTick);
        }
    }

    /// <summary>
    /// Does nothing before Initialize, when there is no sender.
    /// </summary>
    public void SendSnapshots(uint currentTick) => sender?.Send(currentTick, RelevanceCalculator);

    public void UnregisterEntitySnapshot(int netEntId)
    {
        // The search ends at the first kind that had the id; an unknown id changes nothing.
        foreach (var kind in serverKinds)
        {
            if (kind.Remove(netEntId))
            {
                return;
            }
        }
    }
}
