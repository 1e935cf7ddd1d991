using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells a vehicle how it is stunned. One that is stunned when it is first seen shows that, but not how it began.</summary>
public sealed class StunnedTargetExporter : HcEntitySceneObjectExporter
{
    private StunnedStateEventDispatcher events = null!;

    public override void OnCreate()
    {
        var stunnable = GetComponentData<StunnableComponent>().AsSeen();
        events = new StunnedStateEventDispatcher(stunnable);
        if (ExportSceneObject.GetInChildren<StunnedTargetVisuals>() is { } visuals)
        {
            events.OnStartStunnedState += visuals.OnStartStunnedState;
            events.OnEndStunnedState += visuals.OnEndStunnedState;
            events.OnUpdateStunnedState += visuals.UpdateStunnedState;
            if (stunnable.IsStunned)
            {
                visuals.ShowStun(stunnable.CurrentStunnedStateId);
            }
        }
    }

    public override void OnExport() => events.ProcessNextTargetState(GetComponentData<StunnableComponent>().AsSeen());
}

internal static class StunnableComponentLooks
{
    /// <summary>A stun that is asked for anew in every tick is always just about to begin: it counts from then on.</summary>
    public static StunnableComponent AsSeen(this StunnableComponent stunnable) =>
        stunnable with { StunnedTimer = MathF.Abs(stunnable.StunnedTimer) };
}
