using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>The top row, which all screens share. Their timelines say which of its keys and texts are there.</summary>
public sealed class MetaTopHudView : ViewBehaviour
{
    private const float CountSeconds = 0.7f;

    public UIButton backButton = null!;
    public UIButton homeButton = null!;
    public UIButton settingsButton = null!;
    public UIButton devsLobbyButton = null!;
    public Label playerNameText = null!;
    public Label vehiclesCurrentAmountText = null!;
    public Label vehiclesTotalText = null!;
    public Label titleText = null!;
    public Label rarityText = null!;
    public Label sizeText = null!;

    /// <summary>What the player can spend.</summary>
    public Label coinsText = null!;

    private InputGate? gate;
    private int? coins;
    private int coinsBefore;
    private float secondsToCount;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private ITransitionView transitionView = null!;

    public Action? BackEvent { get; set; }

    public Action? HomeEvent { get; set; }

    public Action? OnSettingsEvent { get; set; }

    public Action? OnDevsLobbyEvent { get; set; }

    [Inject]
    public void DoInject(CurrentAnimationsPlaying currentAnimationsPlaying, ITransitionView transitionView) =>
        (this.currentAnimationsPlaying, this.transitionView) = (currentAnimationsPlaying, transitionView);

    public void SetPlayerName(string text) => playerNameText.Text = text;

    public void SetTitle(string text) => titleText.Text = text;

    public void SetTitleFromConfiguration(HudTitle title) => SetTitle(title.titleText);

    /// <summary>New ones are counted up from those before, as soon as the curtain is open.</summary>
    public void SetCoins(int amount)
    {
        if (amount == coins)
        {
            return;
        }

        (coinsBefore, secondsToCount) = amount > coins ? (coins.Value, CountSeconds) : (amount, 0);
        coins = amount;
        ShowCoins();
    }

    public void SetVehiclesAmount(int current, int total)
    {
        vehiclesCurrentAmountText.Text = Texts.Number(current);
        vehiclesTotalText.Text = "/" + Texts.Number(total);
    }

    public void SetRarity(VehicleRarity rarity)
    {
        rarityText.Text = rarity switch
        {
            VehicleRarity.Common => "Common",
            VehicleRarity.Uncommon => "Uncommon",
            VehicleRarity.Rare => "Rare",
            VehicleRarity.Epic => "Epic",
            VehicleRarity.Legendary => "Legendary",
            _ => NoText("rarity", rarity),
        };
        (rarityText as RarityChip)?.Show(rarity);
    }

    public void SetSize(VehicleSize size) => sizeText.Text = size switch
    {
        VehicleSize.SuperLight => "Super light",
        VehicleSize.Light => "Light",
        VehicleSize.Medium => "Medium",
        VehicleSize.Heavy => "Heavy",
        _ => NoText("size", size),
    };

    /// <summary>Players don't see it.</summary>
    public void ShowDevsLobby() => devsLobbyButton.Owner.SetActive(!ServerConfiguration.IsAmongPlayers);

    public void HideDevsLobby() => devsLobbyButton.Owner.SetActive(false);

    protected override void OnAwake()
    {
        this.Inject(ContextId.Meta);
        CheckRequiredAttributes();
        gate = new InputGate(currentAnimationsPlaying, AddListeners, RemoveListeners);
    }

    protected override void OnUpdate()
    {
        if (secondsToCount > 0 && !transitionView.IsTransitionActive())
        {
            secondsToCount = MathF.Max(0, secondsToCount - Runtime.Current.Time.DeltaTime);
            ShowCoins();
        }
    }

    protected override void OnDestroy() => gate?.Remove();

    private static string NoText<T>(string what, T value)
    {
        EngineLog.Error($"No text for {what}: {value}");
        return "";
    }

    private void ShowCoins()
    {
        var left = secondsToCount / CountSeconds;
        coinsText.Text = Texts.Number(coins!.Value - (int)((coins.Value - coinsBefore) * left * left));
    }

    private void AddListeners()
    {
        backButton.Clicked += OnBack;
        homeButton.Clicked += OnHome;
        settingsButton.Clicked += OnSettings;
        devsLobbyButton.Clicked += OnDevsLobby;
    }

    private void RemoveListeners()
    {
        backButton.Clicked -= OnBack;
        homeButton.Clicked -= OnHome;
        settingsButton.Clicked -= OnSettings;
        devsLobbyButton.Clicked -= OnDevsLobby;
    }

    private void OnBack() => BackEvent?.Invoke();

    private void OnHome() => HomeEvent?.Invoke();

    private void OnSettings() => OnSettingsEvent?.Invoke();

    private void OnDevsLobby() => OnDevsLobbyEvent?.Invoke();
}
