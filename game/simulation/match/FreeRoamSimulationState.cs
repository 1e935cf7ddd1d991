/*
 * Sets up a session for free driving by queueing modifiers that add the network, common and free
 * roam systems and then configure them. The phase machinery of BaseGamemodeSystem does the rest,
 * steered by the durations given here. DestroyState returns what was borrowed before the base
 * class ends its own part.
 */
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
    /// <summary>
    /// Separate from the private field of the base class, so each class returns just what it took.
    /// </summary>
    private readonly Borrowed borrowed = new();

    public float IntroDurationSecs { get; set; } = introDurationSecs;

    public float RespawnDuration { get; set; } = respawnDuration;

    public override void InitState(IHcSession session)
    {
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier(borrowed));
        session.QueueWorldModifier(new AddCommonGamemodeSystemsModifier(borrowed));
        // Runs later than InitState and reads the properties then; a value changed after that no
        // longer reaches the systems.
        session.QueueWorldModifier((_, context) =>
        {
            var gamemode = borrowed.System<FreeRoamGamemodeSystem>(context);
            gamemode.UsesTeams = false;
            gamemode.WaitingMinimumDurationSecs = 0;
            gamemode.IntroDurationSecs = IntroDurationSecs;
            gamemode.CountdownDurationSecs = 0;
            // Zero means no time limit here, whereas for the countdown and outro it means that the
            // phase is left out.
            gamemode.MatchDurationSecs = 0;
            gamemode.OutroDurationSecs = 0;
            gamemode.RequiredPlayersToStart = 1;
            borrowed.System<RespawnTimerSystem>(context).RespawnDuration = RespawnDuration;
        });
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        borrowed.Return(session);
        base.DestroyState(session);
    }
}
