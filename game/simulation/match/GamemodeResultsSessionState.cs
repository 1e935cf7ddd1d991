using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Remembers in which team each player was and what the match brought him, under his own number and even if he has left. It comes
/// after the state of the game mode.
/// </summary>
public sealed class GamemodeResultsSessionState : IHcSessionState
{
    private readonly Dictionary<long, TeamComponent.Team> playerTeams = [];
    private readonly Dictionary<long, GamemodeResult> playerResults = [];
    private GamemodeSimulationState gamemodeSimulationState = null!;
    private Query networkPlayerQuery = null!;
    private PlayerLookupSystem? playerLookupSystem;

    /// <summary>None for somebody who was never here.</summary>
    public TeamComponent.Team GetTeamForPlayer(long playerUniqueId) => playerTeams.GetValueOrDefault(playerUniqueId);

    /// <summary>None before the match has ended.</summary>
    public GamemodeResult GetResultForPlayer(long playerUniqueId) => playerResults.GetValueOrDefault(playerUniqueId);

    public void InitState(IHcSession session)
    {
        gamemodeSimulationState = session.GetSessionState<GamemodeSimulationState>()
            ?? throw new InvalidOperationException("Only a session with a game mode has results.");
        gamemodeSimulationState.GamemodeStateChanged += OnGamemodeStateChange;
        session.AddPostFinalFixedStepCallback(OnPostFinalFixedStep);
        networkPlayerQuery = session.EntityManager.Query<ClankersPlayerEntity, TeamComponent, HcOwnedByPlayer>();
        session.QueueWorldModifier((_, context) => playerLookupSystem = context.RequestSystem<PlayerLookupSystem>());
    }

    public void DestroyState(IHcSession session)
    {
        session.RemovePostFinalFixedStepCallback(OnPostFinalFixedStep);
        gamemodeSimulationState.GamemodeStateChanged -= OnGamemodeStateChange;
        session.QueueWorldModifier((_, context) =>
        {
            playerLookupSystem = null;
            context.ReleaseSystem<PlayerLookupSystem>();
        });
    }

    private void OnPostFinalFixedStep(float fixedDeltaTime, uint simulationTick)
    {
        if (playerLookupSystem is null)
        {
            return;
        }

        foreach (var player in networkPlayerQuery)
        {
            if (playerLookupSystem.TryGetPlayerInfoFromId(player.Read<HcOwnedByPlayer>().playerId, out var info))
            {
                playerTeams[info.uniqueId] = player.Read<TeamComponent>().Value;
            }
        }
    }

    private void OnGamemodeStateChange(GamemodeState state)
    {
        if (state is not (GamemodeState.Outro or GamemodeState.Exit) || playerResults.Count > 0)
        {
            return;
        }

        var result = gamemodeSimulationState.CurrentGamemodeResult;
        foreach (var (uniqueId, team) in playerTeams)
        {
            playerResults[uniqueId] = GamemodeComponent.GetLocalResultForPlayerTeam(result, team);
        }
    }
}
