using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Creates the replicated entities of a step, before the physics world is built and the rules run.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPlayerInputSystem>, UpdateBefore<PhysicsBuildSystem>]
public sealed class HcNetEntitySpawnGroup(World world) : SystemGroup(world)
{
    private static readonly PinnedOrder Order = new(first: [], last: [typeof(HcNetEntitySpawnEcbs)]);

    protected override bool ShouldRun => World.Find<HcNetClientSystem>() is null or { ReadyForLocalSimulation: true };

    protected override IEnumerable<EntitySystem> Sort(IReadOnlyList<EntitySystem> members) => Order.Sort(members, base.Sort);
}
