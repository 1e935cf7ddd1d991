/*
 * Passes a vehicle's health at each export to a dispatcher, whose events reach the HealthVisuals
 * among the object's children, if there are any.
 */
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells a vehicle when it is hurt, dies and comes back.</summary>
public sealed class HealthExporter : HcEntitySceneObjectExporter
{
    private HealthEventDispatcher events = null!;

    public override void OnCreate()
    {
        // Begins with the present health, so an unchanged first export raises no event.
        events = new HealthEventDispatcher(GetComponentData<HealthComponent>());
        if (ExportSceneObject.GetInChildren<HealthVisuals>() is { } visuals)
        {
            events.OnDeadStart += visuals.OnDeadStart;
            events.OnDeadFinish += visuals.OnDeadFinish;
            events.OnHealthChanged += visuals.OnHealthChanged;
            // Only a vehicle created while the match is being played, and not marked
            // EarlierVehicle, counts as arriving.
            if (HalcyonSession.GetSessionState<GamemodeSimulationState>() is { CurrentGamemodeState: GamemodeState.Playing }
                && !HasComponent<EarlierVehicle>())
            {
                visuals.Arrive();
            }
        }
    }

    public override void OnExport() => events.ProcessNextHealthState(GetComponentData<HealthComponent>());
}
