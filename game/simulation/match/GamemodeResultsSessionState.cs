/*
 * Collects each player's team after the final fixed step and turns the match result into personal
 * results when the match is over. The state needs a GamemodeSimulationState in the session at
 * InitState, since it supplies both the change event and the result. Teams are recorded under the
 * unique id found by PlayerLookupSystem, and entries are not removed when a player leaves, so the
 * results cover him too.
 */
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
    private readonly Borrowed borrowed = new();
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
        borrowed.Take(
            () => gamemodeSimulationState.GamemodeStateChanged += OnGamemodeStateChange,
            () => gamemodeSimulationState.GamemodeStateChanged -= OnGamemodeStateChange);
        borrowed.Take(
            () => session.AddPostFinalFixedStepCallback(OnPostFinalFixedStep),
            () => session.RemovePostFinalFixedStepCallback(OnPostFinalFixedStep));
        networkPlayerQuery = session.EntityManager.Query<ClankersPlayerEntity, TeamComponent, HcOwnedByPlayer>();
        session.QueueWorldModifier((_, context) => playerLookupSystem = borrowed.System<PlayerLookupSystem>(context));
    }

    public void DestroyState(IHcSession session)
    {
        playerLookupSystem = null;
        borrowed.Return(session);
    }

    private void OnPostFinalFixedStep(float fixedDeltaTime, uint simulationTick)
    {
        // The lookup system arrives through a queued modifier, so this callback may run before it
        // is there, and DestroyState clears it again.
        if (playerLookupSystem is null)
        {
            return;
        }

        foreach (var player in networkPlayerQuery)
        {
            if (playerLookupSystem.TryGetPlayerInfoFromId(player.Read<HcOwnedByPlayer>().playerId, out var info))
            {
                // Overwritten on each pass, so the team last seen is the one that counts.
                playerTeams[info.uniqueId] = player.Read<TeamComponent>().Value;
            }
        }
    }

    private void OnGamemodeStateChange(GamemodeState state)
    {
        // Exit is accepted as well because a match may have no outro. Once results exist they are
        // kept, so Exit after Outro does not replace them.
        if (state is not (GamemodeState.Outro or GamemodeState.Exit) || playerResults.Count > 0)
        {
            return;
        }

        var result = gamemodeSimulationState.CurrentGamemodeResult;
        foreach (var (uniqueId, team) in playerTeams)
        {
            // For TeamAWin, a player of team A gets Win, while one of team B, or of no team, gets
            // Lose.
            playerResults[uniqueId] = GamemodeComponent.GetLocalResultForPlayerTeam(result, team);
        }
    }
}
