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
        CreateAndAddSimulationStatesToSession(session);
        CreateAndAddPresentationStatesToSession(session);
        LocalPlayer = session.CreatePlayer(LocalPlayerArchetypeName);
        LocalPlayer.AddPlayerState(session, new PlayerConfigState(new PlayerConfigComponent
        {
            startingVehicleId = FindVehicle(),
            uniquePlayerId = session.GetPlayerId(LocalPlayer),
        }));
        LocalPlayer.GetPlayerState<GamePlayerState>()?.SetReady();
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

    private static void RegisterArchetypes(IHcSession session)
    {
        var local = new HcPlayerArchetype();
        local.AddObserverStateFactory(() => new GameObserverState(ObserverPrefab, 0));
        local.AddPlayerStateFactory(() => new GamePlayerState(PlayerPrefab, 0));
        local.AddPlayerStateFactory(() => new PilotPlayerState(PilotPrefab, 1));
        session.RegisterPlayerArchetype(LocalPlayerArchetypeName, local);
    }

    private void CreateAndAddSimulationStatesToSession(IHcSession session)
    {
        session.CreateAndAddSessionState<SimulationSessionState>();
        session.AddSessionState(content.CreateLevelSimulationState(selection.Level));
        session.AddSessionState(new VehicleSimulationPrefabsLoaderState(content.CreateAllVehicleSimulationStates(), content));
    }

    private void CreateAndAddPresentationStatesToSession(IHcSession session)
    {
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        session.AddSessionState(content.CreateLevelPresentationState(selection.Level));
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
