using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>Says who broke the watched vehicle, and when it comes back.</summary>
public sealed class UIPlayerRespawnTimer : UIPlayerDataReceiver
{
    /// <summary>Before that, the wreck is still there to be seen.</summary>
    private const float GoneTime = 5;

    private const float CountingTime = 3.5f;

    private static readonly string[] BackIn = ["", "Back in 1", "Back in 2", "Back in 3", "Back in 4"];

    public Label respawnTimerLabelText = null!;

    public Label brokenByLabelText = null!;

    /// <summary>Dims the picture while the vehicle is gone.</summary>
    public Graphic? veil;

    public UIVehicleChoice? choice;

    private long damageSourcePlayerUniqueId;
    private PlayerNameProviderState? nameProviderState;
    private GamemodeSimulationState? gamemodeSimulationState;

    protected override void RegisterHealthCallbacks(HealthEventDispatcher events) => events.OnDeadStart += OnDeadStart;

    protected override void UnregisterHealthCallbacks(HealthEventDispatcher events) => events.OnDeadStart -= OnDeadStart;

    protected override void RegisterRespawnTimerCallbacks(RespawnEventDispatcher events) =>
        events.OnRespawnTimerChanged += OnRespawnTimerUpdated;

    protected override void UnregisterRespawnTimerCallbacks(RespawnEventDispatcher events) =>
        events.OnRespawnTimerChanged -= OnRespawnTimerUpdated;

    protected override void OnStart()
    {
        var session = playerDataProvider.observer?.HalcyonSession;
        nameProviderState = session?.GetSessionState<PlayerNameProviderState>();
        gamemodeSimulationState = session?.GetSessionState<GamemodeSimulationState>();
        Show(false, false);
    }

    private void OnDeadStart(long killer)
    {
        damageSourcePlayerUniqueId = killer;
        var name = killer == 0 ? null : nameProviderState?.GetPlayerNameFromUniqueId(killer);
        brokenByLabelText.Text = "Broken by " + (name ?? "accident");
    }

    private void OnRespawnTimerUpdated(float respawnTimer)
    {
        var isWaiting = respawnTimer > 0 && gamemodeSimulationState is null or { CurrentGamemodeState: GamemodeState.Playing };
        var isCounting = isWaiting && respawnTimer < CountingTime;
        if (isCounting)
        {
            respawnTimerLabelText.Text = BackIn[(int)MathF.Ceiling(respawnTimer)];
        }

        Show(isWaiting && respawnTimer < GoneTime, isCounting);
    }

    private void Show(bool killer, bool timer)
    {
        veil?.Owner.SetActive(killer);
        choice?.SetVisible(killer);
        brokenByLabelText.Owner.SetActive(killer);
        respawnTimerLabelText.Owner.SetActive(timer);
    }
}
