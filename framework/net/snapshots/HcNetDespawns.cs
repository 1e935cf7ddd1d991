using System.Runtime.InteropServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// The ids of entities that are gone and that a client may still have. Each is repeated in every snapshot until the client
/// acknowledges one that had it: what did not fit into a message is not confirmed by it.
/// </summary>
public sealed class HcNetDespawns
{
    private readonly List<Despawn> despawns = [];

    // Who loads a level learns of nothing for a while, so the list can grow long.
    private readonly HashSet<int> netEntIds = [];

    public int Count => despawns.Count;

    public bool Contains(int netEntId) => netEntIds.Contains(netEntId);

    internal void Add(int netEntId)
    {
        if (netEntIds.Add(netEntId))
        {
            despawns.Add(new Despawn(netEntId, SentSince: 0));
        }
    }

    internal void Clear()
    {
        despawns.Clear();
        netEntIds.Clear();
    }

    /// <summary>Forgets what the client has learned.</summary>
    internal void Confirm(uint acknowledgedTick)
    {
        for (var index = despawns.Count - 1; index >= 0; index--)
        {
            if (despawns[index].SentSince != 0 && acknowledgedTick >= despawns[index].SentSince)
            {
                netEntIds.Remove(despawns[index].NetEntId);
                despawns.RemoveAt(index);
            }
        }
    }

    /// <summary>Writes as many ids as fit and returns their number.</summary>
    internal int Write(ref AdaptiveWriter writer)
    {
        var previous = 0;
        var most = Math.Min(despawns.Count, HcNetSnapshotSender.MaxListLength);
        for (var index = 0; index < most; index++)
        {
            var trial = writer;
            trial.Write(Topic.Numbers, despawns[index].NetEntId - previous);
            if (!trial.Fits)
            {
                return index;
            }

            writer = trial;
            previous = despawns[index].NetEntId;
        }

        return most;
    }

    /// <summary>Notes that the first so many were in the snapshot of that tick, and the others not.</summary>
    internal void RecordSend(int count, uint tick)
    {
        var all = CollectionsMarshal.AsSpan(despawns);
        for (var index = 0; index < all.Length; index++)
        {
            all[index] = all[index] with { SentSince = index >= count ? 0 : all[index].SentSince == 0 ? tick : all[index].SentSince };
        }
    }

    /// <param name="NetEntId">The id of the entity that is gone.</param>
    /// <param name="SentSince">Every snapshot from this tick on had the id; 0 when the last one had not.</param>
    private readonly record struct Despawn(int NetEntId, uint SentSince);
}
