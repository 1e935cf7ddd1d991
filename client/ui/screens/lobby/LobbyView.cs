using Orvane.Injection;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The first screen: the player's vehicles and pilot, what there is to open, and the way into a match.</summary>
public sealed class LobbyView : ScreenView
{
    public UIButton playButton = null!;
    public UIButton toyBoxButton = null!;
    public UIButton collectionButton = null!;
    public UIButton gameModeButton = null!;

    /// <summary>Ends the program.</summary>
    public LeavePrompt leavePrompt = null!;
    public VehiclesLobbyView vehiclesLobbyView = null!;
    public VehicleInfoBubblesView vehiclesBubbles = null!;
    public PilotMetaView pilotPosition = null!;
    public ToyBoxOpening toyBoxOpening = null!;
    public Image gameModeImage = null!;
    public Label gameModeText = null!;
    public CanvasRoot canvas = null!;
    public CogbitsBagView cogbitsBagView = null!;
    public ToyBoxInfoView toyBoxInfoView = null!;

    /// <summary>The box that opens.</summary>
    public SceneObject toybox = null!;

    /// <summary>What flies out of it.</summary>
    public List<ToyBoxSticker> stickers = [];
    public GameModesUIAssetsConfiguration gameModesUiAssetsConfiguration = null!;

    /// <summary>The next screens show these.</summary>
    public VehicleUIAssetsConfiguration vehicleUiAssetsConfiguration = null!;

    private LobbyViewProvider lobbyViewProvider = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private InputGate? gate;

    public Action? OnPlayEvent { get; set; }

    public Action? OnToyBoxEvent { get; set; }

    public Action? OnVehicleCollectionEvent { get; set; }

    public Action? OnGameModeEvent { get; set; }

    [Inject]
    public void DoInject(LobbyViewProvider lobbyViewProvider, CurrentAnimationsPlaying currentAnimationsPlaying) =>
        (this.lobbyViewProvider, this.currentAnimationsPlaying) = (lobbyViewProvider, currentAnimationsPlaying);

    /// <summary>Whether a vehicle or the pilot is still missing.</summary>
    public bool IsLoading => pilotPosition.IsLoading || vehiclesLobbyView.IsLoading;

    public void Set3DVisible(bool visible)
    {
        pilotPosition.Owner.SetActive(visible);
        vehiclesLobbyView.Set3DVisible(visible);
    }

    public void SetCanvasVisible(bool visible) => canvas.Enabled = visible;

    public void PlayInAnimation(Action? onFinish) => PlayInAnimation(currentAnimationsPlaying, onFinish);

    public void PlayOutAnimation(Action? onFinish) => PlayOutAnimation(currentAnimationsPlaying, onFinish);

    public void AddVehicle(int slot, string name, int level, bool isLastLevel, LoadOperation<SceneObject> handle, Action<int> onClick)
    {
        vehiclesLobbyView.AddVehicle(slot, handle, onClick);
        vehiclesBubbles.SetUnlocked(slot, name, level, isLastLevel);
    }

    public void AddVehiclePlusButton(int slot, Action<int> onClick)
    {
        vehiclesLobbyView.AddVehiclePlusButton(slot, onClick);
        vehiclesBubbles.SetLocked(slot);
    }

    public void RemoveVehicles() => vehiclesLobbyView.RemoveVehicles();

    public void AddPilot(LoadOperation<SceneObject> handle) => pilotPosition.AddPilot(handle);

    public void RemovePilot()
    {
        pilotPosition.StopAnimations();
        pilotPosition.RemoveListener();
    }

    public int GetMaxVehiclesOnScreen() => vehiclesLobbyView.GetMaxVehiclesOnScreen();

    public void SetPlayButtonEnable(bool isEnabled) => playButton.IsInteractable = isEnabled;

    public void SetLeaveEnable(bool isEnabled) => leavePrompt.IsInteractable = isEnabled;

    public void SetGameMode(GamemodeIdentifier mode, string title)
    {
        gameModeImage.Picture = gameModesUiAssetsConfiguration.GetGameModeSprite(mode);
        gameModeText.Text = title;
    }

    public void SetCogbitsBagInfo(int currentCogbits, int totalCogbits, long timeToRefill)
    {
        cogbitsBagView.SetCogbitsAmount(currentCogbits, totalCogbits);
        cogbitsBagView.SetTimer(timeToRefill);
    }

    public void SetToyBoxInfo(int currentCogbits, int totalCogbits, int toyboxes)
    {
        toyBoxInfoView.SetToyBoxAmount(toyboxes);
        if (currentCogbits >= totalCogbits || toyboxes != 0)
        {
            toyBoxInfoView.ShowOpenButton();
        }
        else
        {
            toyBoxInfoView.ShowProgress(currentCogbits, totalCogbits);
        }
    }

    /// <summary>Says what the next box to open holds.</summary>
    public void SetToyBoxContents(IReadOnlyList<ToyBoxItem> items)
    {
        for (var i = 0; i < stickers.Count; i++)
        {
            stickers[i].Show(items.ElementAtOrDefault(i));
        }
    }

    /// <summary>The box opens on top of everything; the handler hears that it has begun to.</summary>
    public void PlayOpenToyBox(Action<TimelineDirector> handler)
    {
        toyBoxOpening.timeline.Played += handler;
        toyBoxOpening.Begin();
    }

    protected override void OnAwake()
    {
        this.Inject(ContextId.Meta);
        CheckRequiredAttributes();
        lobbyViewProvider.SetLobbyView(this);
        gate = new InputGate(currentAnimationsPlaying, AddListeners, RemoveListeners);
    }

    protected override void OnStart() => StartRoutine(vehicleUiAssetsConfiguration.TakePictures());

    protected override void OnDestroy() => gate?.Remove();

    private void AddListeners()
    {
        playButton.Clicked += OnPlay;
        toyBoxButton.Clicked += OnToyBox;
        collectionButton.Clicked += OnVehicleCollection;
        gameModeButton.Clicked += OnGameMode;
    }

    private void RemoveListeners()
    {
        playButton.Clicked -= OnPlay;
        toyBoxButton.Clicked -= OnToyBox;
        collectionButton.Clicked -= OnVehicleCollection;
        gameModeButton.Clicked -= OnGameMode;
    }

    private void OnPlay() => OnPlayEvent?.Invoke();

    private void OnToyBox() => OnToyBoxEvent?.Invoke();

    private void OnVehicleCollection() => OnVehicleCollectionEvent?.Invoke();

    private void OnGameMode() => OnGameModeEvent?.Invoke();
}
