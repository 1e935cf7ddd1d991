using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public sealed class KnockedPropsTests
{
    private const float DeltaTime = 1 / 30f;

    /// <summary>What never comes to rest looks odd, and costs a server bytes for as long as the match goes on.</summary>
    [Fact]
    public void WhatIsKnockedAboutLiesStillSoon()
    {
        using var runtime = new Runtime();
        using var session = new HcSession(SimulationSystemOrder.All);
        var setup = new MatchSetup();
        session.Initialise("Props");
        session.AddSessionState(new SimulationSessionState());
        setup.Choose("coin-haul").Levels.AddLevelSimulationStateToSession(session, setup.Levels.LevelToPlay, GamemodeIdentifier.None);
        var props = session.EntityManager.Query<PhysicsPropEntity, PhysicsVelocity, Translation>();
        for (var frame = 0; props.IsEmpty; frame++)
        {
            Assert.True(frame < 300, "Nothing lies about.");
            runtime.RunFrame(DeltaTime);
        }

        foreach (var prop in props)
        {
            prop.Write<PhysicsVelocity>() = new PhysicsVelocity { Linear = new Vector3(3, 4, 2), Angular = new Vector3(5, 2, -6) };
        }

        for (var time = 0f; time < 25; time += DeltaTime)
        {
            runtime.RunFrame(DeltaTime);
        }

        foreach (var prop in props)
        {
            var (velocity, place) = (prop.Read<PhysicsVelocity>(), prop.Read<Translation>().Value);
            Assert.True(
                velocity.Linear.Length() + velocity.Angular.Length() < 0.01f,
                $"What lies at {place:0.0} still moves by {velocity.Linear:0.00} and turns by {velocity.Angular:0.00}.");
        }
    }
}
