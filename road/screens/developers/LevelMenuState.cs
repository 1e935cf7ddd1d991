using System.Collections;
using System.Globalization;
using System.Net;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Debugging;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Road;

/// <summary>The lobby of developers: any level, vehicle and mode, alone, at any server, or as one.</summary>
public sealed class LevelMenuState : CKStateLogicBehaviour
{
    private const int MostBots = 5;

    private LevelManager levelManager = null!;
    private GamemodeManager gamemodeManager = null!;
    private VehicleManager vehicleManager = null!;
    private InventoryManager inventoryManager = null!;
    private PilotManager pilotManager = null!;
    private MultiplayerContext multiplayerContext = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private bool useMatchmaking;
    private bool isLeaving;

    public LevelListView levelListView = null!;
    public VehicleListView vehicleListView = null!;
    public PilotListView pilotListView = null!;
    public GamemodeListView gamemodeListView = null!;
    public ClientModeView clientModeView = null!;
    public TextField ipField = null!;
    public TextField portField = null!;
    public TextField numOfSinglePlayersBotsField = null!;
    public Toggle aiToggle = null!;
    public Button playButton = null!;
    public Button lobbyButton = null!;

    [Inject]
    public void DoInject(
        LevelManager levels,
        GamemodeManager gamemodes,
        VehicleManager vehicles,
        InventoryManager inventory,
        PilotManager pilots,
        MultiplayerContext context,
        ITransitionView transition,
        BasicGameStateNotifier gameState)
    {
        (levelManager, gamemodeManager, vehicleManager, pilotManager) = (levels, gamemodes, vehicles, pilots);
        (multiplayerContext, transitionView, basicGameStateNotifier, inventoryManager) = (context, transition, gameState, inventory);
        aiToggle.IsOn = levels.RunWithAI;
    }

    [CMDCommand("Lets a bot play for the player")]
    public void RunWithAI(bool value) => levelManager.RunWithAI = value;

    public void Play() => GoToLevel();

    [CMDCommand("Plays a level with what the developer lobby shows")]
    public void GoToLevel(string levelsName)
    {
        levelManager.LevelToPlay = levelsName;
        GoToLevel();
    }

    public void GoToLevel()
    {
        try
        {
            SetEndPoints();
        }
        catch (FormatException exception)
        {
            EngineLog.Warning(exception.Message);
            return;
        }

        if (int.TryParse(numOfSinglePlayersBotsField.Text, CultureInfo.InvariantCulture, out var bots))
        {
            levelManager.NumOfSingleplayerBots = Math.Clamp(bots, 0, MostBots);
        }

        Leave(useMatchmaking ? "StartMatchmaking" : "PlayLevel");
    }

    /// <exception cref="ArgumentException">There is no such mode.</exception>
    [CMDCommand("Chooses what this program is in a match, such as Client or MultiplayClient")]
    public void SelectClientMode(string clientModeString)
    {
        if (!Enum.TryParse<ConnectionMode>(clientModeString, ignoreCase: true, out var mode) || !Enum.IsDefined(mode))
        {
            throw new ArgumentException($"ClientMode {clientModeString} not valid");
        }

        OnClientModeSelectionChanged(mode);
    }

    public IReadOnlyList<string> GetVehicleIdList() => vehicleManager.GetContentNamesList();

    public void SetVehicleToPlay(string name) => LobbyToGameplayConfigurator.ChooseVehicle(name, vehicleManager, inventoryManager);

    public void SetPilotToPlay(string name) => pilotManager.SelectedPilot = name;

    public void GoToLobbyScreen() => Leave("Lobby");

    protected override void OnStateEnter(int inPortIndex)
    {
        (ipField.Text, portField.Text, numOfSinglePlayersBotsField.Text) = ("127.0.0.1", "12345", "0");
        useMatchmaking = false;
        aiToggle.Changed += RunWithAI;
        playButton.Clicked += Play;
        lobbyButton.Clicked += GoToLobbyScreen;
        levelListView.OnSelectionChanged += OnLevelSelectionChanged;
        vehicleListView.OnSelectionChanged += OnVehicleSelectionChanged;
        pilotListView.OnSelectionChanged += OnPilotSelectionChanged;
        gamemodeListView.OnSelectionChanged += OnGamemodeSelectionChanged;
        levelListView.PopulateToggleList();
        vehicleListView.PopulateToggleList();
        pilotListView.PopulateToggleList();
        gamemodeListView.PopulateToggleList();
        clientModeView.OnSelectionChanged += OnClientModeSelectionChanged;
        clientModeView.EmitCurrentSelection();
        StartRoutine(Open());
    }

    private IEnumerator Open()
    {
        yield return transitionView.TransitionOut();
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.DevsLobby);
    }

    private void OnLevelSelectionChanged(int index, string id) => levelManager.LevelToPlay = id;

    private void OnVehicleSelectionChanged(int index, string id) => SetVehicleToPlay(id);

    private void OnPilotSelectionChanged(int index, string id) => pilotManager.SelectedPilot = id;

    private void OnGamemodeSelectionChanged(int index, string id) => gamemodeManager.DesiredGamemodeId = index;

    private void OnClientModeSelectionChanged(ConnectionMode mode)
    {
        multiplayerContext.DesiredConnectionMode = mode;
        useMatchmaking = mode == ConnectionMode.MultiplayClient;
        numOfSinglePlayersBotsField.IsInteractable = mode == ConnectionMode.SinglePlayer;
        ipField.IsInteractable = portField.IsInteractable = !useMatchmaking;
    }

    /// <exception cref="FormatException">What is written is no address, or no port.</exception>
    private void SetEndPoints()
    {
        var mode = multiplayerContext.DesiredConnectionMode;
        if (mode is not (ConnectionMode.ClientAndServer or ConnectionMode.Server or ConnectionMode.Client))
        {
            return;
        }

        if (!ushort.TryParse(portField.Text, CultureInfo.InvariantCulture, out var port))
        {
            throw new FormatException($"'{portField.Text}' is no port.");
        }

        if (mode.HasFlag(ConnectionMode.Server))
        {
            multiplayerContext.DesiredServerEndPoint = new IPEndPoint(IPAddress.Any, port);
        }

        if (mode.HasFlag(ConnectionMode.Client))
        {
            var address = mode == ConnectionMode.ClientAndServer ? IPAddress.Loopback
                : IPAddress.TryParse(ipField.Text, out var written) ? written
                : throw new FormatException($"'{ipField.Text}' is no address.");
            multiplayerContext.DesiredClientEndPoint = new IPEndPoint(address, port);
        }
    }

    private void Leave(string port)
    {
        if (!isLeaving)
        {
            isLeaving = true;
            StartRoutine(Exit(port));
        }
    }

    private IEnumerator Exit(string port)
    {
        yield return transitionView.TransitionIn();
        StateSendSignal(port);
    }
}
