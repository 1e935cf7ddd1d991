using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Presentation;
using Zell.Clankers.Ui;
using Zell.Engine.Canvas;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Ui;

/// <summary>A coin match that is only played as far as its display sees it.</summary>
public abstract class MatchDisplayFixture : PresentationFixture
{
    private readonly Entity gamemode;

    /// <summary>The watched player's place in the match.</summary>
    private protected readonly Entity seat;

    protected MatchDisplayFixture()
    {
        Runtime.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        Session.AddSessionState(new StagedMode());
        Session.AddSessionState(new VorazAreVudePresentationState("Coin Haul", new("objects/match/coin-display")));
        gamemode = Session.EntityManager.Create();
        Session.EntityManager.Add<GamemodeComponent>(gamemode);
        AddZone(Team.TeamA, 3);
        AddZone(Team.TeamB, 5);

        var player = Session.CreatePlayer();
        seat = Session.EntityManager.Create();
        Session.EntityManager.Add<ClankersPlayerComponent>(seat);
        Session.EntityManager.Add(seat, new HcOwnedByPlayer { playerId = Session.GetPlayerId(player) });
        Session.EntityManager.Add<TeamComponent>(seat);
        var observer = new GameObserverState(new("objects/match/observer"), 0);
        player.AddObserverState(Session, observer);
        observer.WatchPlayer(player);
        player.AddObserverState(Session, new GamemodeObserverState());
    }

    private void AddZone(Team team, int score)
    {
        var zone = Session.EntityManager.Create();
        Session.EntityManager.Add<CoinDropZoneEntity>(zone);
        Session.EntityManager.Add(zone, new TeamComponent { Value = team });
        Session.EntityManager.Add(zone, new ScoreComponent { Value = score });
    }

    protected void Play(GamemodeComponent state, int frames = 2)
    {
        Session.EntityManager.Write<GamemodeComponent>(gamemode) = state;
        for (var i = 0; i < frames; i++)
        {
            RunFrame();
        }
    }

    private sealed class StagedMode : GamemodeSimulationState;
}
