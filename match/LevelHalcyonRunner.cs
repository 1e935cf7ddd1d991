using Zell.Clankers.Bots;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Matches;

/// <summary>
/// Makes the sessions of one match with all their states and players, as the managers and the <see cref="MultiplayerContext"/> say,
/// and ends them.
/// </summary>
public sealed partial class LevelHalcyonRunner(
    ILocalPersistenceManager localPersistenceManager,
    LevelManager levelManager,
    MultiplayerContext multiplayerContext,
    GamemodeManager gamemodeManager,
    VehicleManager vehicleManager,
    IMatchPicture picture) : IDisposable
{
    public const string LocalPlayerArchetypeName = "Local Player";
    public const string LocalAditionalAIPlayerArchetypeName = "Local AI Aditional Player";

    /// <summary>Without a network the game may catch up after a slow frame.</summary>
    private const int MaxFixedUpdatesPerFrame = 4;

    /// <summary>There from the start on; it runs after <see cref="Initialize"/>, and is gone after <see cref="Dispose"/>.</summary>
    public IHcSession? ClientSession { get; private set; } = new HcSession(SimulationSystemOrder.All);

    public IHcPlayer? LocalPlayer { get; private set; }

    /// <summary>Whether something is missing or broken without which the match can't go on; the log says what.</summary>
    public bool HasFailed { get; private set; }

    private ConnectionMode Mode => multiplayerContext.DesiredConnectionMode;

    private IMatchPicture Picture { get; } =
        multiplayerContext.DesiredConnectionMode.HasFlag(ConnectionMode.Thin) ? new NoPicture() : picture;

    /// <exception cref="ArgumentException">There is no level of the name that the level manager has.</exception>
    public void Initialize()
    {
        EngineLog.Info("LevelHalcyonRunner: Initialize()");
        if (!Mode.HasFlag(ConnectionMode.Multiplay))
        {
            multiplayerContext.ClearAuthenticationData();
        }

        var level = levelManager.GetLevelDefinition(levelManager.LevelToPlay, out var levelIndex)
            ?? throw new ArgumentException($"There is no level '{levelManager.LevelToPlay}'.");
        var gamemode = gamemodeManager.GetGamemodeConfiguration(gamemodeManager.DesiredGamemodeId);
        if (Mode.HasFlag(ConnectionMode.Server))
        {
            StartServer(level, levelIndex, gamemode);
        }

        if (Mode.HasFlag(ConnectionMode.SinglePlayer))
        {
            PlayAlone(InitialiseClientSession(), level, levelIndex, gamemode);
        }
        else if (Mode.HasFlag(ConnectionMode.Client))
        {
            JoinServer(InitialiseClientSession());
        }
    }

    public void Dispose()
    {
        EngineLog.Info("LevelHalcyonRunner: Dispose()");
        if (ClientSession is { IsInitialised: true } client)
        {
            client.Dispose();
            ClientSession = null;
            EngineLog.Info("LevelHalcyonRunner: Client Session Disposed");
        }

        if (ServerSession is { IsInitialised: true } server)
        {
            server.Dispose();
            ServerSession = null;
            EngineLog.Info("LevelHalcyonRunner: Server Session Disposed");
        }
    }

    /// <summary>Gives a session all that the match needs besides its players and its picture.</summary>
    public static void CreateAndAddSimulationStatesToSession(
        IHcSession session, LevelManager levelManager, int levelIndex, GamemodeConfiguration? gamemode, VehicleManager vehicleManager)
    {
        session.CreateAndAddSessionState<SimulationSessionState>();
        levelManager.AddLevelSimulationStateToSession(session, levelIndex, gamemode?.ModeIdentifier ?? GamemodeIdentifier.None);
        gamemode?.CreateAndAddSimulationStateToSession(session);
        session.AddSessionState(new VehicleSimulationPrefabsLoaderState(vehicleManager.CreateAllVehicleSimulationStates(), vehicleManager));
    }

    /// <summary>Without a network a player's id is also his own number.</summary>
    public static IHcPlayer CreatePlayer(IHcSession session, string archetype, int vehicleIndex)
    {
        var player = session.CreatePlayer(archetype);
        player.AddPlayerState(session, new PlayerConfigState(new PlayerConfigComponent
        {
            startingVehicleId = vehicleIndex,
            uniquePlayerId = session.GetPlayerId(player),
        }));
        return player;
    }

    /// <summary>Lets one more bot play here, where a bot plays for the local player too.</summary>
    public void AddAIPlayer()
    {
        if (levelManager.RunWithAI && levelManager.GetLevelDefinition(levelManager.LevelToPlay) is { } level && level.CanRunWithAI())
        {
            CreatePlayer(ClientSession!, LocalAditionalAIPlayerArchetypeName, 0);
        }
    }

    private IHcSession InitialiseClientSession()
    {
        ClientSession!.Initialise("Clankers Client");
        ClientSession.AssetLoadFailed += NoteFailure;
        return ClientSession;
    }

    private void PlayAlone(IHcSession session, LevelDefinition level, int levelIndex, GamemodeConfiguration? gamemode)
    {
        session.SetMaxFixedUpdatesPerFrame(MaxFixedUpdatesPerFrame);
        var bots = level.CanRunWithAI() ? levelManager.NumOfSingleplayerBots : 0;
        RegisterArchetypes(session, isHuman: AddBotState(session, level, bots > 0));
        CreateAndAddSimulationStatesToSession(session, levelManager, levelIndex, gamemode, vehicleManager);
        if (session.GetSessionState<GamemodeSimulationState>() is VorazAreVudeSimulationState mode)
        {
            // Nobody else can come.
            mode.MinPlayerWaitDurationSecs = 0;
        }

        Picture.AddStates(session, levelIndex, gamemode);

        var names = new SingleplayerNameProvider();
        LocalPlayer = CreatePlayer(session, LocalPlayerArchetypeName, VehicleIndex);
        if (localPersistenceManager.GetPlayerName() is { Length: > 0 } name)
        {
            names.SetPlayerName(session.GetPlayerId(LocalPlayer), name);
        }

        Picture.SetReady(LocalPlayer);
        for (var bot = 0; bot < bots; bot++)
        {
            CreatePlayer(session, LocalAditionalAIPlayerArchetypeName, 0);
        }

        session.AddSessionState(new PlayerNameProviderState(names));
    }

    /// <summary>The type of the vehicle that the local player wants.</summary>
    private int VehicleIndex
    {
        get
        {
            if (vehicleManager.GetVehicleIndex(vehicleManager.VehicleToPlay, vehicleManager.LevelToPlay) is >= 0 and var index)
            {
                return index;
            }

            EngineLog.Warning("VehicleToPlay is null. Going to default");
            return 0;
        }
    }

    /// <summary>Lets bots play in a session, if anybody wants that and the level can.</summary>
    /// <returns>Whether a person plays for the local player.</returns>
    private bool AddBotState(IHcSession session, LevelDefinition level, bool wantsBots)
    {
        var plays = levelManager.RunWithAI && level.CanRunWithAI();
        if (levelManager.RunWithAI && !plays)
        {
            EngineLog.Error("Run With AI is on but no AI Factory was provided, running level without it.");
        }

        if (plays || wantsBots)
        {
            session.AddSessionState(levelManager.GetAIStateFromLevel(level.levelName));
        }

        return !plays;
    }

    private void NoteFailure(HcAssetLoadFailure failure) => HasFailed |= failure.BlocksSimulation;

    private void RegisterArchetypes(IHcSession session, bool isHuman)
    {
        var local = new HcPlayerArchetype();
        Picture.AddObserver(local);
        if (isHuman)
        {
            Picture.AddHuman(local);
        }
        else
        {
            local.AddPlayerStateFactory(CreateBot);
        }

        Picture.AddPilot(local);
        session.RegisterPlayerArchetype(LocalPlayerArchetypeName, local);

        var bot = new HcPlayerArchetype();
        bot.AddPlayerStateFactory(CreateBot);
        Picture.AddPilot(bot);
        session.RegisterPlayerArchetype(LocalAditionalAIPlayerArchetypeName, bot);

        var remote = new HcPlayerArchetype();
        Picture.AddPilot(remote);
        session.RegisterPlayerArchetype(RemotePlayerArchetypeName, remote);
    }

    private AIPlayerState CreateBot() => new(levelManager.GetLevelCommonDefinition().aiPlayerPrefab);
}
