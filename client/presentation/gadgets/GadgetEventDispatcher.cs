using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells when a gadget is triggered, acts, and cools down. It is fed once a tick.</summary>
public sealed class GadgetEventDispatcher(GadgetComponent gadgetState = default)
{
    private GadgetComponent prevGadgetState = gadgetState;
    private GadgetComponent nextGadgetState = gadgetState;
    private bool configDataSent;

    /// <summary>Once, before all others.</summary>
    public event Action<GadgetData>? OnSetGadgetConfigData;

    public event Action? OnStartActivation;

    /// <summary>With the share of the activation's time that is left, from 1 to 0.</summary>
    public event Action<float>? OnUpdateActivation;

    /// <summary>A shot, or whatever the gadget does when it counts its uses.</summary>
    public event Action? OnGadgetExecuted;

    public event Action? OnStopActivation;

    public event Action? OnStartCooldown;

    /// <summary>With the share of the cooldown that is left, from 1 to 0.</summary>
    public event Action<float>? OnUpdateCooldown;

    public event Action? OnStopCooldown;

    public bool HasValidData => prevGadgetState.GadgetData is not null && nextGadgetState.GadgetData is not null;

    public bool CheckStartCooldown => nextGadgetState.IsInCooldown && !prevGadgetState.IsInCooldown;

    public bool CheckStopCooldown => prevGadgetState.IsInCooldown && !nextGadgetState.IsInCooldown;

    /// <summary>A gadget that cools down was used, even if nobody saw it.</summary>
    public bool TriggerStartActivation => !prevGadgetState.IsActive && (nextGadgetState.IsActive || CheckStartCooldown);

    public bool TriggerStopActivation => (prevGadgetState.IsActive && !nextGadgetState.IsActive) || CheckStartCooldown;

    /// <summary>The last shot of an activation is counted by the cooldown that it starts.</summary>
    public bool CheckHasExecutedGadget => nextGadgetState.GadgetData.IsShootingCountBased
        && (nextGadgetState.NumShoots > prevGadgetState.NumShoots || CheckStartCooldown);

    public void ProcessNextGadgetState(in GadgetComponent nextState)
    {
        (prevGadgetState, nextGadgetState) = (nextGadgetState, nextState);
        if (!HasValidData)
        {
            return;
        }

        if (!configDataSent)
        {
            configDataSent = true;
            OnSetGadgetConfigData?.Invoke(nextGadgetState.GadgetData);
        }

        TellOfActivation();
        TellOfCooldown();
    }

    /// <summary>
    /// For whoever looks once a frame. A slow one has several ticks: between them the gadget may have been ready, and used again at once.
    /// </summary>
    public void ProcessNextFrame(in GadgetComponent nextState)
    {
        if (nextGadgetState.IsInCooldown && nextState.CooldownTime - nextGadgetState.CooldownTime > nextState.GadgetData.Cooldown / 2)
        {
            ProcessNextGadgetState(nextState with { CooldownTime = 0 });
        }

        ProcessNextGadgetState(nextState);
    }

    private void TellOfActivation()
    {
        if (TriggerStartActivation)
        {
            OnStartActivation?.Invoke();
        }

        if (nextGadgetState.IsActive)
        {
            OnUpdateActivation?.Invoke(nextGadgetState.DurationPercent);
        }

        if (CheckHasExecutedGadget)
        {
            OnGadgetExecuted?.Invoke();
        }

        if (TriggerStopActivation)
        {
            OnStopActivation?.Invoke();
        }
    }

    private void TellOfCooldown()
    {
        if (CheckStartCooldown)
        {
            OnStartCooldown?.Invoke();
        }

        if (nextGadgetState.IsInCooldown)
        {
            OnUpdateCooldown?.Invoke(nextGadgetState.CooldownPercent);
        }

        if (CheckStopCooldown)
        {
            OnStopCooldown?.Invoke();
        }
    }
}
