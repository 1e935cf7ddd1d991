using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>How much the watched vehicle can still bear, while the match is played. When it is broken, the empty trough stays.</summary>
public sealed class UIPlayerHealth : UIPlayerDataReceiver
{
    private const float Enough = 0.5f;
    private const float Little = 0.25f;

    public Image healthStatusImage = null!;

    public Graphic healthStatusBackgroundImage = null!;

    /// <summary>Wears the colour of the bar.</summary>
    public Graphic? icon;

    private GamemodeSimulationState? gamemodeSimulationState;
    private bool isDead;
    private bool isPlaying;

    protected override void RegisterHealthCallbacks(HealthEventDispatcher events) => events.OnHealthChanged += OnHealthUpdated;

    protected override void UnregisterHealthCallbacks(HealthEventDispatcher events) => events.OnHealthChanged -= OnHealthUpdated;

    protected override void OnStart()
    {
        gamemodeSimulationState = playerDataProvider.observer?.HalcyonSession?.GetSessionState<GamemodeSimulationState>();
        if (gamemodeSimulationState is not null)
        {
            gamemodeSimulationState.GamemodeStateChanged += OnGamemodeChanged;
            isPlaying = gamemodeSimulationState.CurrentGamemodeState == GamemodeState.Playing;
        }

        UpdateVisibility();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (gamemodeSimulationState is not null)
        {
            gamemodeSimulationState.GamemodeStateChanged -= OnGamemodeChanged;
        }
    }

    private void OnGamemodeChanged(GamemodeState state)
    {
        isPlaying = state == GamemodeState.Playing;
        UpdateVisibility();
    }

    private void OnHealthUpdated(float healthPercent)
    {
        isDead = healthPercent <= 0;
        healthStatusImage.FillAmount = healthPercent;
        healthStatusImage.Color = healthPercent > Enough ? Palette.Good : healthPercent > Little ? Palette.Gold : Palette.Danger;
        icon?.Color = isDead ? Palette.QuietOnPaper : healthStatusImage.Color;
        UpdateVisibility();
    }

    private void UpdateVisibility()
    {
        healthStatusImage.Owner.SetActive(isPlaying && !isDead);
        healthStatusBackgroundImage.Owner.SetActive(isPlaying);
    }
}
