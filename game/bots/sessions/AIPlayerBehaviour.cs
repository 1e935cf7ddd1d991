/*
 * Links one player seat of a session to an Agent, whose stored input it hands over whenever the
 * session samples that player. The agent must be assigned before Init, which sets it up and
 * registers it with the coordinator; OnDestroy takes it out again.
 */
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bots;

/// <summary>Gives a player what the bot in its seat presses.</summary>
public sealed class AIPlayerBehaviour : SimulationObserverEntityProvider, IHcPlayerInputSampler<PlayerInputComponent>
{
    public Agent agent = null!;

    private IHcSession? halcyonSession;
    private int ownerPlayerId;

    public override IHcSession? HalcyonSession => halcyonSession;

    /// <summary>The vehicle that the player has now.</summary>
    public override Entity TargetEntity =>
        halcyonSession?.GetSessionState<SimulationSessionState>()?.GetVehicleEntityForPlayerId(ownerPlayerId) ?? Entity.Null;

    public void Init(IHcSession session, IHcPlayer player, AISessionState aiSessionState, AgentProfile? profile)
    {
        // Session and player id come first, because TargetEntity looks the vehicle up through
        // both, and registration comes last, once the agent is initialised.
        halcyonSession = session;
        ownerPlayerId = session.GetPlayerId(player);
        agent.Init(aiSessionState, ownerPlayerId, profile);
        agent.Managers.Coordinator.RegisterAgent(agent);
    }

    public PlayerInputComponent SampleInput() => new() { input = agent.playerInput with { IsReady = true } };

    protected override void OnDestroy() => agent.Managers.Coordinator.UnregisterAgent(agent);
}
