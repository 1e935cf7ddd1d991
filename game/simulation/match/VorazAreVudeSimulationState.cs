/*
 * Sets up the systems of a coin match for as long as this state belongs to a session. InitState
 * queues world modifiers, and the last of them runs RequestSystems, which copies the settings held
 * here onto the systems. All systems are requested through the one borrowed object, so that
 * DestroyState can return them together.
 */
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Two teams carry coins into their drop zones until the time is up. Durations are in seconds.</summary>
public sealed class VorazAreVudeSimulationState(
    float introDurationSecs,
    float countdownDurationSecs,
    float matchDurationSecs,
    float outroDurationSecs,
    int requiredPlayersToStart,
    float minPlayerWaitDurationSecs,
    float respawnDuration,
    params IHcSessionState[] childStates) : GamemodeSimulationState(childStates)
{
    private readonly Borrowed borrowed = new();

    public float IntroDurationSecs { get; set; } = introDurationSecs;

    public float CountdownDurationSecs { get; set; } = countdownDurationSecs;

    public float MatchDurationSecs { get; set; } = matchDurationSecs;

    public float OutroDurationSecs { get; set; } = outroDurationSecs;

    public int RequiredPlayersToStart { get; set; } = requiredPlayersToStart;

    /// <summary>How long enough players must have been ready before the match begins.</summary>
    public float MinPlayerWaitDurationSecs { get; set; } = minPlayerWaitDurationSecs;

    public float RespawnDuration { get; set; } = respawnDuration;

    /// <summary>
    /// The settings are read when the queued modifier runs, not here. A property changed before
    /// then still reaches the systems; a later change does not.
    /// </summary>
    public override void InitState(IHcSession session)
    {
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier(borrowed));
        session.QueueWorldModifier(new AddCommonGamemodeSystemsModifier(borrowed));
        session.QueueWorldModifier((_, context) => RequestSystems(context));
        // Comes last, so anything the base queues lands behind the modifiers above.
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        borrowed.Return(session);
        base.DestroyState(session);
    }

    private void RequestSystems(IHcWorldModifyContext context)
    {
        borrowed.System<CoinSpawnSystem>(context);
        borrowed.System<CollectablesSystem>(context);
        borrowed.System<CoinDropZoneScoreSystem>(context);
        var gamemode = borrowed.System<VorazAreVudeGamemodeSystem>(context);
        // These are plain copies: the gamemode system keeps its values even if this state's
        // properties change afterwards.
        gamemode.UsesTeams = true;
        gamemode.WaitingMinimumDurationSecs = MinPlayerWaitDurationSecs;
        gamemode.IntroDurationSecs = IntroDurationSecs;
        gamemode.CountdownDurationSecs = CountdownDurationSecs;
        gamemode.MatchDurationSecs = MatchDurationSecs;
        gamemode.OutroDurationSecs = OutroDurationSecs;
        gamemode.RequiredPlayersToStart = RequiredPlayersToStart;
        // The respawn time goes to a system of its own, not to the gamemode system.
        borrowed.System<RespawnTimerSystem>(context).RespawnDuration = RespawnDuration;
        borrowed.System<CollectableDroppedInZoneEventSystem>(context);
    }
}
