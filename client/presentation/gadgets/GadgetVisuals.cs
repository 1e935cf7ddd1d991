using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A gadget as it is seen on its vehicle.</summary>
public abstract class GadgetVisuals : Behaviour
{
    /// <summary>Stands for the gadget in the display; may be none.</summary>
    public CanvasShape? icon;

    /// <summary>Once, before the gadget is first used.</summary>
    public abstract void OnGetGadgetConfigData(GadgetData gadgetData);

    public abstract void OnStartActivation();

    /// <param name="durationPercent">How much of the activation's time is left, from 1 to 0.</param>
    public abstract void UpdateActivation(float durationPercent);

    public abstract void OnStopActivation();

    public abstract void OnGadgetExecuted();

    public abstract void OnStartCooldown();

    /// <param name="cooldownPercent">How much of the cooldown is left, from 1 to 0.</param>
    public abstract void UpdateCooldown(float cooldownPercent);

    public abstract void OnStopCooldown();

    public abstract void UpdateHasTarget(bool hasTarget);

    public abstract void UpdateTargetPosition(Vector3 targetPosition);
}
