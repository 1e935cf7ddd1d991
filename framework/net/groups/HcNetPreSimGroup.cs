using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Reads the network once a frame, before the fixed steps.</summary>
[UpdateIn<HcPreSimGroup>]
public sealed class HcNetPreSimGroup(World world) : SystemGroup(world)
{
    private static readonly PinnedOrder Order = new(first: [], last: [typeof(HcNetPreSimEcbs)]);

    protected override IEnumerable<EntitySystem> Sort(IReadOnlyList<EntitySystem> members) => Order.Sort(members, base.Sort);
}

/// <summary>Makes the changes that follow from the messages of a frame.</summary>
[UpdateIn<HcNetPreSimGroup>]
public sealed class HcNetReceiveEcbs(World world) : CommandBufferSystem(world);

/// <summary>Makes the changes of connections: those that came about, those that were closed.</summary>
[UpdateIn<HcNetPreSimGroup>]
public sealed class HcNetPreSimEcbs(World world) : CommandBufferSystem(world);
