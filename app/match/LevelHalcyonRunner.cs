using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>Makes the session of a match with all its states and players, and ends it.</summary>
public sealed class LevelHalcyonRunner(MatchContent content, MatchSelection selection) : IDisposable
{
    public const string LocalPlayerArchetypeName = "Local Player";
    public const string LocalAditionalAIPlayerArchetypeName = "Local AI Aditional Player";

    private const int MaxLoadedVehicles = 18;

    /// <summary>Without a network the game may catch up after a slow frame.</summary>
    private const int MaxFixedUpdatesPerFrame = 4;

    private static readonly HcAddressableReference<SceneObject> PlayerPrefab = new("objects/match/player");
    private static readonly HcAddressableReference<SceneObject> ObserverPrefab = new("objects/match/observer");
    private static readonly HcAddressableReference<SceneObject> PilotPrefab = new("objects/pilots/driver");

    /// <summary>There from the start on; it runs after <see cref="Initialize"/>, and is gone after <see cref="Dispose"/>.</summary>
    public IHcSession? ClientSession { get; private set; } = new HcSession(SimulationSystemOrder.All);

    public IHcPlayer? LocalPlayer { get; private set; }

    public void Initialize()
    {
        EngineLog.Info("LevelHalcyonRunner: Initialize()");
        var session = ClientSession!;
        session.Initialise("Clankers Client");
        session.SetMaxFixedUpdatesPerFrame(MaxFixedUpdatesPerFrame);
        RegisterArchetypes(session);
        CreateAndAddSimulationStatesToSession(session, selection.Level, content);
        CreateAndAddPresentationStatesToSession(session);
        LocalPlayer = CreatePlayer(session, LocalPlayerArchetypeName, FindVehicle());
        LocalPlayer.GetPlayerState<GamePlayerState>()?.SetReady();
        for (var driver = 1; driver <= selection.Drivers; driver++)
        {
            CreatePlayer(session, LocalAditionalAIPlayerArchetypeName, driver % MatchContent.Vehicles.Count);
        }

        session.AddSessionState(new PlayerNameProviderState(new SingleplayerNameProvider()));
    }

    public void Dispose()
    {
        EngineLog.Info("LevelHalcyonRunner: Dispose()");
        if (ClientSession is { IsInitialised: true } session)
        {
            session.Dispose();
            ClientSession = null;
            EngineLog.Info("LevelHalcyonRunner: Client Session Disposed");
        }
    }

    /// <summary>Gives a session all that the match needs besides its players and its picture.</summary>
    public static void CreateAndAddSimulationStatesToSession(IHcSession session, string level, MatchContent content)
    {
        session.CreateAndAddSessionState<SimulationSessionState>();
        session.AddSessionState(content.CreateLevelSimulationState(level));
        content.GetGamemodeConfiguration(level).CreateAndAddSimulationStateToSession(session);
        session.AddSessionState(new VehicleSimulationPrefabsLoaderState(content.CreateAllVehicleSimulationStates(), content));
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

    private static void RegisterArchetypes(IHcSession session)
    {
        var local = new HcPlayerArchetype();
        local.AddObserverStateFactory(() => new GameObserverState(ObserverPrefab, 0));
        local.AddObserverStateFactory(() => new GamemodeObserverState());
        local.AddPlayerStateFactory(() => new GamePlayerState(PlayerPrefab, 0));
        local.AddPlayerStateFactory(() => new PilotPlayerState(PilotPrefab, 1));
        session.RegisterPlayerArchetype(LocalPlayerArchetypeName, local);

        var driver = new HcPlayerArchetype();
        driver.AddPlayerStateFactory(() => new ScriptedDriverState());
        driver.AddPlayerStateFactory(() => new PilotPlayerState(PilotPrefab, 1));
        session.RegisterPlayerArchetype(LocalAditionalAIPlayerArchetypeName, driver);
    }

    private void CreateAndAddPresentationStatesToSession(IHcSession session)
    {
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        session.AddSessionState(content.CreateLevelPresentationState(selection.Level));
        content.GetGamemodeConfiguration(selection.Level).CreateAndAddPresentationStateToSession(session);
        var vehicles = new VehiclePresentationPrefabsLoaderState(content.CreateAllVehiclePresentationStates(), MaxLoadedVehicles);
        session.AddSessionState(vehicles);
        for (var index = 0; index < MatchContent.Vehicles.Count; index++)
        {
            vehicles.LoadVehicle(index);
        }
    }

    private int FindVehicle()
    {
        var index = content.GetVehicleIndex(selection.Vehicle, 0);
        if (index < 0)
        {
            var all = string.Join(", ", MatchContent.Vehicles);
            EngineLog.Warning($"There is no vehicle '{selection.Vehicle}', so it is the first of {all}.");
        }

        return Math.Max(0, index);
    }
}
