using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Rules reach for bodies that may not be there yet, or no more.</summary>
public sealed class BodilessTests() : SessionFixture(SimulationSystemOrder.All)
{
    [Fact]
    public void WhatHasNoBodyIsLeftAlone()
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<PhysicsPropVortexSystem>();
            context.RequestSystem<ImpulseSystem>();
            context.RequestSystem<VehicleRespawnSystem>();
        });
        var thing = Entities.Create();
        Entities.Add<PhysicsPropEntity>(thing);
        Entities.Add<HcRigidbodyIndex>(thing);
        RunFrame();

        var world = Session.SimulationWorld;
        world.System<ImpulseSystem>().CreateRequester().Request(new ImpulseRequest(default, default, default, thing));
        world.System<VehicleRespawnSystem>().GetRespawnRequester()
            .Request(new VehicleRespawnRequest(thing, default, Quaternion.Identity, TeamComponent.Team.None));
        RunFrame();

        Assert.Equal(-1, Entities.Read<HcRigidbodyIndex>(thing).index);
    }
}
