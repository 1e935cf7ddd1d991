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
    public float IntroDurationSecs { get; set; } = introDurationSecs;

    public float CountdownDurationSecs { get; set; } = countdownDurationSecs;

    public float MatchDurationSecs { get; set; } = matchDurationSecs;

    public float OutroDurationSecs { get; set; } = outroDurationSecs;

    public int RequiredPlayersToStart { get; set; } = requiredPlayersToStart;

    /// <summary>How long enough players must have been ready before the match begins.</summary>
    public float MinPlayerWaitDurationSecs { get; set; } = minPlayerWaitDurationSecs;

    public float RespawnDuration { get; set; } = respawnDuration;

    public override void InitState(IHcSession session)
    {
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        session.QueueWorldModifier(new AddCommonGamemodeSystemsModifier());
        session.QueueWorldModifier((_, context) => RequestSystems(context));
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        session.QueueWorldModifier((_, context) =>
        {
            context.ReleaseSystem<CoinSpawnSystem>();
            context.ReleaseSystem<CollectablesSystem>();
            context.ReleaseSystem<CoinDropZoneScoreSystem>();
            context.ReleaseSystem<VorazAreVudeGamemodeSystem>();
            context.ReleaseSystem<RespawnTimerSystem>();
            context.ReleaseSystem<CollectableDroppedInZoneEventSystem>();
        });
        session.QueueWorldModifier(new RemoveCommonGamemodeSystemsModifier());
        session.QueueWorldModifier(new HcRemoveNetworkSimulationSystemsModifier());
        base.DestroyState(session);
    }

    private void RequestSystems(IHcWorldModifyContext context)
    {
        context.RequestSystem<CoinSpawnSystem>();
        context.RequestSystem<CollectablesSystem>();
        context.RequestSystem<CoinDropZoneScoreSystem>();
        var gamemode = context.RequestSystem<VorazAreVudeGamemodeSystem>();
        gamemode.UsesTeams = true;
        gamemode.WaitingMinimumDurationSecs = MinPlayerWaitDurationSecs;
        gamemode.IntroDurationSecs = IntroDurationSecs;
        gamemode.CountdownDurationSecs = CountdownDurationSecs;
        gamemode.MatchDurationSecs = MatchDurationSecs;
        gamemode.OutroDurationSecs = OutroDurationSecs;
        gamemode.RequiredPlayersToStart = RequiredPlayersToStart;
        context.RequestSystem<RespawnTimerSystem>().RespawnDuration = RespawnDuration;
        context.RequestSystem<CollectableDroppedInZoneEventSystem>();
    }
}
