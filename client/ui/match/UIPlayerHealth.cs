using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>
/// How much the watched vehicle can still bear, while the match is played. What is lost shines for a moment; with little left the
/// heart beats. When the vehicle is broken, the empty trough stays.
/// </summary>
public sealed class UIPlayerHealth : UIPlayerDataReceiver
{
    private const float Enough = 0.5f;
    private const float Little = 0.25f;
    private const float FlashTime = 0.08f;

    /// <summary>Of the whole bar, a second.</summary>
    private const float ShrinkSpeed = 1.5f;

    public Image healthStatusImage = null!;

    public Graphic healthStatusBackgroundImage = null!;

    /// <summary>Wears the colour of the bar.</summary>
    public Graphic heart = null!;

    private GamemodeSimulationState? gamemodeSimulationState;
    private double lastLoss = double.NegativeInfinity;
    private float health = 1;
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

    protected override void OnUpdate()
    {
        var now = Runtime.Current.Time.Now;
        if (now - lastLoss < FlashTime)
        {
            healthStatusImage.Color = Palette.Paper;
            return;
        }

        var step = ShrinkSpeed * Runtime.Current.Time.DeltaTime;
        healthStatusImage.FillAmount += Scalar.Clamp(health - healthStatusImage.FillAmount, -step, step);
        healthStatusImage.Color = health > Enough ? Palette.Good : health > Little ? Palette.Gold : Palette.Danger;
        heart.Color = health > 0 ? healthStatusImage.Color : Palette.QuietOnPaper;
        var beat = health is > 0 and <= Little ? MathF.Max(0, MathF.Sin((float)(now % 1) * MathF.Tau)) : 0;
        heart.Transform.LocalScale = new Vector3(1 + (0.25f * beat));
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
        lastLoss = healthPercent < health ? Runtime.Current.Time.Now : lastLoss;
        health = healthPercent;
        UpdateVisibility();
    }

    private void UpdateVisibility()
    {
        healthStatusImage.Owner.SetActive(isPlaying && health > 0);
        healthStatusBackgroundImage.Owner.SetActive(isPlaying);
    }
}
