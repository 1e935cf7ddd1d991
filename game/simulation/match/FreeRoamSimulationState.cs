using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>A playground without teams and without an end.</summary>
/// <param name="introDurationSecs">Seconds before one may drive.</param>
/// <param name="respawnDuration">Seconds until a lost vehicle comes back.</param>
/// <param name="childStates">What else belongs to the mode.</param>
public sealed class FreeRoamSimulationState(float introDurationSecs, float respawnDuration, params IHcSessionState[] childStates)
    : GamemodeSimulationState(childStates)
{
    public float IntroDurationSecs { get; set; } = introDurationSecs;

    public float RespawnDuration { get; set; } = respawnDuration;

    public override void InitState(IHcSession session)
    {
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        session.QueueWorldModifier(new AddCommonGamemodeSystemsModifier());
        session.QueueWorldModifier((_, context) =>
        {
            var gamemode = context.RequestSystem<FreeRoamGamemodeSystem>();
            gamemode.UsesTeams = false;
            gamemode.WaitingMinimumDurationSecs = 0;
            gamemode.IntroDurationSecs = IntroDurationSecs;
            gamemode.CountdownDurationSecs = 0;
            gamemode.MatchDurationSecs = 0;
            gamemode.OutroDurationSecs = 0;
            gamemode.RequiredPlayersToStart = 1;
            context.RequestSystem<RespawnTimerSystem>().RespawnDuration = RespawnDuration;
        });
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        session.QueueWorldModifier((_, context) =>
        {
            context.ReleaseSystem<FreeRoamGamemodeSystem>();
            context.ReleaseSystem<RespawnTimerSystem>();
        });
        session.QueueWorldModifier(new RemoveCommonGamemodeSystemsModifier());
        session.QueueWorldModifier(new HcRemoveNetworkSimulationSystemsModifier());
        base.DestroyState(session);
    }
}
