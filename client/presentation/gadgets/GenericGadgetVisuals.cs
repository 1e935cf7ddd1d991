using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A gadget whose file says what is seen when it is triggered, acts and cools down, and what on it turns to its target.</summary>
public sealed class GenericGadgetVisuals : GadgetVisuals
{
    public Animator? animator;

    public GenericGadgetVisualsEventData onStartActivation = new("StartActivation");

    public GenericGadgetVisualsEventData onEndActivation = new("EndActivation");

    public GenericGadgetVisualsEventData onGadgetExecuted = new("GadgetExecuted");

    public GenericGadgetVisualsEventData onStartCooldown = new("StartCooldown");

    public GenericGadgetVisualsEventData onStopCooldown = new("StopCooldown");

    public GadgetTurretAiming[] turretsAiming = [];

    /// <summary>Gets the seconds of the cooldown.</summary>
    public SceneEvent? configureCooldownTimeEvent;

    /// <summary>Gets the seconds that the gadget stays active.</summary>
    public SceneEvent? configureActivationTimeEvent;

    private GenericGadgetVisualsEventData[] allUsedEvents = [];

    public override void OnGetGadgetConfigData(GadgetData gadgetData)
    {
        configureCooldownTimeEvent?.Invoke(gadgetData.Cooldown);
        configureActivationTimeEvent?.Invoke(gadgetData.Duration);
    }

    public override void OnStartActivation() => onStartActivation.Start(animator);

    public override void UpdateActivation(float durationPercent)
    {
    }

    public override void OnStopActivation()
    {
        onStartActivation.Stop();
        onEndActivation.Start(animator);
    }

    public override void OnGadgetExecuted()
    {
        onGadgetExecuted.Start(animator);
        onGadgetExecuted.Stop();
        foreach (var turret in turretsAiming)
        {
            turret.StartRecoilAnimation();
        }
    }

    public override void OnStartCooldown()
    {
        onEndActivation.Stop();
        onStartCooldown.Start(animator);
    }

    public override void UpdateCooldown(float cooldownPercent)
    {
    }

    public override void OnStopCooldown()
    {
        onStartCooldown.Stop();
        onStopCooldown.Start(animator);
        onStopCooldown.Stop();
    }

    public override void UpdateHasTarget(bool hasTarget)
    {
        foreach (var turret in turretsAiming)
        {
            turret.Enabled = hasTarget;
        }
    }

    public override void UpdateTargetPosition(Vector3 targetPosition)
    {
        foreach (var turret in turretsAiming)
        {
            turret.SetTargetPosition(targetPosition);
        }
    }

    protected override void OnAwake()
    {
        allUsedEvents = [onStartActivation, onEndActivation, onGadgetExecuted, onStartCooldown, onStopCooldown];
        foreach (var used in allUsedEvents)
        {
            used.Init(animator);
        }

        foreach (var turret in turretsAiming)
        {
            turret.Init();
        }
    }

    protected override void OnUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        foreach (var used in allUsedEvents)
        {
            used.Update(deltaTime);
        }

        foreach (var turret in turretsAiming)
        {
            turret.Update(deltaTime);
        }
    }
}
