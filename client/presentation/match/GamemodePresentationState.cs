using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>What is seen of a game mode, and who is on which team as its display needs to know it.</summary>
public abstract class GamemodePresentationState(
    string gamemodeTitleKey,
    HcAddressableReference<SceneObject> gamemodeHudPrefabReference,
    params IHcSessionState[] childStates) : HcSessionStateGroup(childStates)
{
    private const int HighestPlayerId = 16;

    private readonly TeamComponent.Team[] playerIdTeamCache = new TeamComponent.Team[HighestPlayerId + 1];
    private Query localPlayersQuery = null!;
    private Query gamemodePlayersQuery = null!;
    private readonly GamemodeCinematicState cinematicState = new();
    private IHcSession session = null!;

    /// <summary>The text that names the game mode.</summary>
    public string GamemodeTitleKey => gamemodeTitleKey;

    public HcAddressableReference<SceneObject> GamemodeHudPrefabReference => gamemodeHudPrefabReference;

    /// <summary>The player in front of the screen; none before the first tick, and none without a seat in the match.</summary>
    public IHcObserver? GlobalObserver { get; private set; }

    public TeamComponent.Team GlobalObserverTeam { get; private set; }

    /// <summary>The latest team of a player, who may have left; none for an id that nobody can have.</summary>
    public TeamComponent.Team GetPlayerTeam(int playerId) =>
        playerId is >= 0 and <= HighestPlayerId ? playerIdTeamCache[playerId] : TeamComponent.Team.None;

    /// <summary>What one hears of the match.</summary>
    public MatchSounds Sounds { get; private set; } = null!;

    public override void InitState(IHcSession halcyonSession)
    {
        session = halcyonSession;
        Sounds = new MatchSounds(session, this);
        session.AddPostEcsUpdateCallback(Sounds.Update);
        base.InitState(session);
        cinematicState.InitState(session);
        localPlayersQuery = session.EntityManager.Query<HcSimulationPlayer>().Without<HcNetClientRemotePlayer>();
        gamemodePlayersQuery = session.EntityManager.Query<ClankersPlayerComponent, HcOwnedByPlayer, TeamComponent>();
        session.AddPostFinalFixedStepCallback(UpdatePlayerTeams);
    }

    public override void DestroyState(IHcSession halcyonSession)
    {
        cinematicState.DestroyState(session);
        session.RemovePostFinalFixedStepCallback(UpdatePlayerTeams);
        session.RemovePostEcsUpdateCallback(Sounds.Update);
        Sounds.End();
        base.DestroyState(session);
    }

    private void UpdatePlayerTeams(float fixedDeltaTime, uint simulationTick)
    {
        GlobalObserver = null;
        GlobalObserverTeam = TeamComponent.Team.None;
        var (viewer, viewerId) = FindViewer();
        foreach (var player in gamemodePlayersQuery)
        {
            var playerId = player.Read<HcOwnedByPlayer>().playerId;
            var team = player.Read<TeamComponent>().Value;
            if (playerId is >= 0 and <= HighestPlayerId)
            {
                playerIdTeamCache[playerId] = team;
            }

            if (viewer is not null && playerId == viewerId)
            {
                (GlobalObserver, GlobalObserverTeam) = (viewer, team);
            }
        }
    }

    /// <summary>The first local player who has a camera. Bots of a local game are local players too, but they don't look.</summary>
    private (IHcPlayer? Player, int Id) FindViewer()
    {
        foreach (var player in localPlayersQuery)
        {
            if (session.GetPlayerForEntity(player.Entity) is { } viewer && viewer.GetObserverState<GameObserverState>() is not null)
            {
                return (viewer, player.Read<HcSimulationPlayer>().id);
            }
        }

        return default;
    }
}
