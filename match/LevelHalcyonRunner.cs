using Zell.Clankers.Bots;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Makes the sessions of a match with all their states and players, and ends them.</summary>
/// <param name="content">What there is to play with.</param>
/// <param name="selection">What is played.</param>
/// <param name="picture">Who draws it. Without one the same match is a server, a bench or a thin client.</param>
/// <param name="network">Whether it is played with others; else alone.</param>
public sealed partial class LevelHalcyonRunner(
    MatchContent content, MatchSelection selection, IMatchPicture? picture, MultiplayerContext? network = null) : IDisposable
{
    public const string LocalPlayerArchetypeName = "Local Player";
    public const string LocalAditionalAIPlayerArchetypeName = "Local AI Aditional Player";

    /// <summary>Without a network the game may catch up after a slow frame.</summary>
    private const int MaxFixedUpdatesPerFrame = 4;

    private readonly MultiplayerContext network = network ?? new MultiplayerContext();

    /// <summary>There from the start on; it runs after <see cref="Initialize"/>, and is gone after <see cref="Dispose"/>.</summary>
    public IHcSession? ClientSession { get; private set; } = new HcSession(SimulationSystemOrder.All);

    public IHcPlayer? LocalPlayer { get; private set; }

    /// <summary>Whether something is missing or broken without which the match can't go on; the log says what.</summary>
    public bool HasFailed { get; private set; }

    /// <exception cref="ContentException">The selected level or vehicle isn't there.</exception>
    public void Initialize()
    {
        EngineLog.Info("LevelHalcyonRunner: Initialize()");
        MatchContent.Require(selection);
        if (network.DesiredConnectionMode.HasFlag(MultiplayerContext.ConnectionMode.Server))
        {
            StartServer();
        }

        if (network.DesiredConnectionMode.HasFlag(MultiplayerContext.ConnectionMode.SinglePlayer))
        {
            PlayAlone(InitialiseClientSession());
        }
        else if (network.DesiredConnectionMode.HasFlag(MultiplayerContext.ConnectionMode.Client))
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

    private IHcSession InitialiseClientSession()
    {
        ClientSession!.Initialise("Clankers Client");
        ClientSession.AssetLoadFailed += NoteFailure;
        RegisterArchetypes(ClientSession);
        return ClientSession;
    }

    private void PlayAlone(IHcSession session)
    {
        session.SetMaxFixedUpdatesPerFrame(MaxFixedUpdatesPerFrame);
        CreateAndAddSimulationStatesToSession(session, selection.Level, content);
        picture?.AddStates(session, selection.Level, content.GetGamemodeConfiguration(selection.Level));
        LocalPlayer = CreatePlayer(session, LocalPlayerArchetypeName, content.GetVehicleIndex(selection.Vehicle, 0));
        picture?.SetReady(LocalPlayer);
        session.AddSessionState(MatchContent.CreateAIState(selection.Level));
        for (var driver = 1; driver <= selection.Drivers; driver++)
        {
            CreatePlayer(session, LocalAditionalAIPlayerArchetypeName, driver % MatchContent.Vehicles.Count);
        }

        session.AddSessionState(new PlayerNameProviderState(new SingleplayerNameProvider()));
    }

    private void NoteFailure(HcAssetLoadFailure failure) => HasFailed |= failure.BlocksSimulation;

    private void RegisterArchetypes(IHcSession session)
    {
        var local = new HcPlayerArchetype();
        picture?.AddLocalPlayer(local);
        picture?.AddPilot(local);
        session.RegisterPlayerArchetype(LocalPlayerArchetypeName, local);

        var driver = new HcPlayerArchetype();
        driver.AddPlayerStateFactory(() => new AIPlayerState(MatchContent.BotPrefab));
        picture?.AddPilot(driver);
        session.RegisterPlayerArchetype(LocalAditionalAIPlayerArchetypeName, driver);

        var remote = new HcPlayerArchetype();
        picture?.AddPilot(remote);
        session.RegisterPlayerArchetype(RemotePlayerArchetypeName, remote);
    }
}
