using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// The gadget of the watched vehicle: gold when it is ready, and dark as long as it cools down. A broken vehicle has none, and nobody
/// needs one when the match is over.
/// </summary>
public sealed class UIPlayerGadget : UIPlayerDataReceiver
{
    public Image cooldownImage = null!;

    public Image icon = null!;

    /// <summary>All of it.</summary>
    public SceneObject root = null!;

    private GamemodeSimulationState? gamemode;
    private SceneObject? vehicle;

    protected override void RegisterGadgetCallbacks(GadgetEventDispatcher events)
    {
        events.OnStartActivation += OnCooldownStart;
        events.OnStartCooldown += OnCooldownStart;
        events.OnUpdateCooldown += UpdateCooldown;
        events.OnStopCooldown += OnCooldownEnd;
    }

    protected override void UnregisterGadgetCallbacks(GadgetEventDispatcher events)
    {
        events.OnStartActivation -= OnCooldownStart;
        events.OnStartCooldown -= OnCooldownStart;
        events.OnUpdateCooldown -= UpdateCooldown;
        events.OnStopCooldown -= OnCooldownEnd;
    }

    protected override void OnStart()
    {
        gamemode = playerDataProvider.observer?.HalcyonSession?.GetSessionState<GamemodeSimulationState>();
        OnCooldownEnd();
    }

    protected override void OnUpdate()
    {
        root.SetActive(!playerDataProvider.HealthEventDispatcher.IsDead && gamemode is not { IsOver: true });
        if (playerDataProvider.observer?.TargetEntity.sceneObject is { } watched && watched != vehicle)
        {
            vehicle = watched;
            icon.Shape = watched.GetInChildren<GadgetVisuals>(includeInactive: true)?.icon;
            icon.Owner.SetActive(icon.Shape is not null);
        }
    }

    private void OnCooldownStart() => Show(1);

    private void UpdateCooldown(float cooldownPercent) => cooldownImage.FillAmount = cooldownPercent;

    private void OnCooldownEnd() => Show(0);

    private void Show(float cooldown)
    {
        cooldownImage.FillAmount = cooldown;
        cooldownImage.Owner.SetActive(cooldown > 0);
        icon.Color = cooldown > 0 ? Palette.Paper : Palette.Ink;
    }
}
