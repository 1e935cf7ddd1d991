using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>The states that bring rules into a session.</summary>
public sealed class MatchStateTests() : SessionFixture(SimulationSystemOrder.All)
{
    private sealed class AnyMode : GamemodeSimulationState;

    [Fact]
    public void TheRulesComeAndGoWithTheirState()
    {
        var table = Runtime.Current.Content.Load<VehiclePhysicsModifiersTable>("data/modifiers/table").Now();
        Session.AddSessionState(new VehiclePhysicsModifiersTableState(table));
        var stuns = Runtime.Current.Content.Load<StunnedStateConfigurationCollection>("data/stuns/all").Now();
        RunFrame();
        var before = Session.SimulationWorld.Systems.Count;
        var factory = new SimulationSessionStateFactory { childStates = [new StunnedStatesTableStateFactory { statesCollection = stuns }] };
        var state = (SimulationSessionState)factory.Create();
        Assert.Equal((Entity.Null, Team.None), (state.GetVehicleEntityForPlayerUniqueId(7), state.GetTeamForPlayerId(1)));
        Session.AddSessionState(state);
        var player = Session.CreatePlayer();
        player.AddPlayerState(Session, new PlayerConfigState(new PlayerConfigComponent { uniquePlayerId = 7 }));
        RunFrame();
        Assert.Equal(Session.GetPlayerId(player), state.GetPlayerIdFromUniqueId(7));

        Session.RemoveSessionState<SimulationSessionState>();
        RunFrame();
        Assert.Equal(before, Session.SimulationWorld.Systems.Count);
    }

    [Fact]
    public void AFrameTellsOfTheStateInWhichItsLastStepLeftTheMatch()
    {
        var told = new List<GamemodeState>();
        var mode = new AnyMode();
        Session.AddSessionState(mode);
        mode.GamemodeStateChanged += told.Add;
        RunFrame();
        var match = Entities.Create();
        Entities.Add(match, new GamemodeComponent { state = GamemodeState.Intro, timer = 3 });
        RunFrame();
        RunFrame();
        Entities.Write<GamemodeComponent>(match).state = GamemodeState.Playing;
        RunFrame(0);
        Assert.Equal([GamemodeState.None, GamemodeState.Intro], told);

        RunFrame();
        Assert.Equal(GamemodeState.Playing, told[^1]);
        Assert.Equal(3, mode.CurrentGamemodeTimer);
    }
}
