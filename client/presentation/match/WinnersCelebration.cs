/*
 * Runs a repeating cheer during the outro. Init keeps the session and a query over the vehicles
 * with a team; OnUpdate counts down a timer and, when it runs out, lets the pilots of each winning
 * vehicle cheer through PilotController. Whether there is confetti as well depends on the team of
 * the observed player, not on that of the vehicle.
 */
using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>At the end of a match those who have won throw up their hands, and see it rain paper. Who has lost sees no paper.</summary>
public sealed class WinnersCelebration : GamemodeObserverBehaviourBase
{
    private static readonly Vector3 Above = new(0, 0.8f, 0);

    private readonly ConfettiEffect confetti = new();
    private IHcSession session = null!;
    private Query vehicles = null!;
    private float untilNext;

    /// <summary>The seconds between two cheers.</summary>
    public float Interval { get; set; } = 1.2f;

    public override void Init(IHcSession halcyonSession, GamemodeObserverState observerState)
    {
        session = halcyonSession;
        vehicles = session.EntityManager.Query<VehicleEntity, TeamComponent>();
        base.Init(session, observerState);
    }

    protected override void OnUpdate()
    {
        // The timer runs only in the outro, because the second operand isn't evaluated otherwise.
        // It starts at 0, so the first outro frame cheers at once.
        if (CurrentGamemodeState != GamemodeState.Outro || (untilNext -= Runtime.Current.Time.DeltaTime) > 0)
        {
            return;
        }

        untilNext = Interval;
        var isVictory = HasWon(session.GetSessionState<GamemodePresentationState>()?.GetPlayerTeam(ObserverState.TargetPlayerId) ?? TeamComponent.Team.None);
        foreach (var vehicle in vehicles)
        {
            if (HasWon(vehicle.Read<TeamComponent>().Value)
                && HcEntitySceneObjectComponentUtils.GetEntitySceneObject(session.EntityManager, vehicle.Entity) is { IsAlive: true } shown)
            {
                shown.GetInChildren<PilotController>()?.OnScore();
                // Looked up once for all vehicles, as it concerns the viewer.
                if (isVictory)
                {
                    RenderWorld.Current.Effects.Play(confetti, shown.Transform.Position + Above, size: 1.6f);
                }
            }
        }
    }

    private bool HasWon(TeamComponent.Team team) => GamemodeComponent.GetLocalResultForPlayerTeam(CurrentGamemodeResult, team) == GamemodeResult.Win;
}
