using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Tells the gadget on a vehicle what it does, and at what it aims.</summary>
public sealed class GadgetExporter : HcEntitySceneObjectExporter
{
    private GadgetVisuals? visuals;
    private GadgetEventDispatcher events = null!;

    public override void OnCreate()
    {
        visuals = ExportSceneObject.GetInChildren<GadgetVisuals>();
        events = new GadgetEventDispatcher(GetComponentData<GadgetComponent>());
        if (visuals is not null)
        {
            events.OnSetGadgetConfigData += visuals.OnGetGadgetConfigData;
            events.OnStartActivation += visuals.OnStartActivation;
            events.OnUpdateActivation += visuals.UpdateActivation;
            events.OnGadgetExecuted += visuals.OnGadgetExecuted;
            events.OnStopActivation += visuals.OnStopActivation;
            events.OnStartCooldown += visuals.OnStartCooldown;
            events.OnUpdateCooldown += visuals.UpdateCooldown;
            events.OnStopCooldown += visuals.OnStopCooldown;
        }

        if (ExportSceneObject.GetInChildren<VehicleMountBase>() is { } mount)
        {
            events.OnGadgetExecuted += mount.OnGadgetExecuted;
        }
    }

    public override void OnExport()
    {
        ref readonly var gadget = ref GetComponentData<GadgetComponent>();
        events.ProcessNextFrame(gadget);
        visuals?.UpdateHasTarget(gadget.HasTarget && !gadget.IsInCooldown);
        if (gadget.HasTarget && HasComponent<TargetableData>(gadget.Target))
        {
            var centre = GetComponentData<TargetableData>(gadget.Target).TargetCenterOffset;
            var rotation = GetComponentData<Rotation>(gadget.Target).Value;
            visuals?.UpdateTargetPosition(GetComponentData<Translation>(gadget.Target).Value + Vector3.Transform(centre, rotation));
        }
    }
}
