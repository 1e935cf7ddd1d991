using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The rules of the game: everything on which server and clients must agree, run once for each predicted tick.</summary>
[UpdateIn<HcFixedStepGroup>]
[UpdateAfter<HcNetEntitySpawnGroup>, UpdateAfter<HcCacheRigidbodyIndexSystem>, UpdateBefore<PhysicsExportSystem>]
public sealed class HcNetEntityPredictionGroup(World world) : SystemGroup(world)
{
    private static readonly PinnedOrder Order = new(
        first: [typeof(HcNetPredictionStartSystem)],
        last: [typeof(HcNetEntityPredictionEndEcbs), typeof(HcNetPredictedEventGroup)]);

    /// <summary>How many ticks have run so far in this update; 0 during the first, and on a server always.</summary>
    public int PredictionTicksThisFrame { get; private set; }

    protected override IEnumerable<EntitySystem> Sort(IReadOnlyList<EntitySystem> members) => Order.Sort(members, base.Sort);
}
