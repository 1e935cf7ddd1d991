using System.Net;
using System.Numerics;
using Zell.Clankers.Codecs;
using Zell.Clankers.Input;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Transport;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.App;

/// <summary>A server of the game and its clients in one process, without pictures and on a bad line.</summary>
public abstract class NetworkedGame : IDisposable
{
    private const string Archetype = "player";

    private readonly ErrorLog errors = new();
    private readonly SteppedRuntime runtime = new();
    private readonly MatchSetup setup = new();

    protected NetworkedGame() => EngineLog.WrittenOnThisThread += Listen;

    /// <summary>Warnings and errors.</summary>
    protected List<string> Log { get; } = [];

    private protected RecordedTruth Truth { get; } = new();

    private protected HcSession Server { get; private set; } = null!;

    private protected IPEndPoint ServerEndPoint => new(IPAddress.Loopback, Server.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort);

    /// <summary>How long the line holds each message back.</summary>
    private protected int DelayMs { get; set; } = 60;

    /// <summary>A stretch of the way on which a test decides what gets through.</summary>
    private protected Relay? Way { get; set; }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Listen;
        runtime.Dispose();
        Way?.Dispose();
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The errors so far. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => errors.Take();

    private protected void StartServer(string level, int maxPlayers = 6) =>
        StartServer(level, new MultiplayerServerSessionState.Configuration { MaxAllowedPlayers = maxPlayers });

    private protected void StartServer(string level, MultiplayerServerSessionState.Configuration configuration)
    {
        setup.Choose(level);
        Server = NewSession("Server");
        var bot = new HcPlayerArchetype();
        bot.AddPlayerStateFactory(setup.CreateBot);
        Server.RegisterPlayerArchetype(configuration.AiBotArchetypeKey, bot);
        setup.AddBotsTo(Server);
        configuration = configuration with
        {
            DriverConfiguration = new HcNetDriverConfiguration
            {
                UseSimulator = true,
                SimulatorPacketDelayMs = DelayMs,
                SimulatorPacketJitterMs = 10,
                SimulatorPacketDropPercentage = 5,
            },
            Serializer = new HcNetEntitySerializer(Kinds(isServer: true)),
            Agreement = new byte[1],
            ServerPlayerArchetypeKey = Archetype,
            LevelIndex = setup.Levels.GetLevelIndex(setup.Levels.LevelToPlay, -1),
            GamemodeIndex = setup.Gamemodes.DesiredGamemodeId,
        };
        Server.AddSessionState(new MultiplayerServerSessionState(configuration, new IPEndPoint(IPAddress.Loopback, 0)));
        setup.AddSimulationStatesTo(Server);
        RunUntil(() => Server.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is not null);
    }

    /// <summary>The type of a vehicle at a level, as it travels.</summary>
    private protected int TypeOf(string vehicle, int level = 0) => setup.Vehicles.GetVehicleIndex(vehicle, level);

    /// <summary>Lets somebody join. He plays once he has a vehicle.</summary>
    private protected Player Join(string name, string vehicle, Func<PlayerInput>? controls = null, Hash128 token = default, float secondsToCall = 0, byte version = 0)
    {
        var session = NewSession(name);
        var handshake = new MutliplayerHandshakeRequestData
        {
            authenticationToken = token,
            desiredStartingVehicleId = setup.Vehicles.GetVehicleIndex(vehicle, 0),
        };
        handshake.SetDesiredName(name);
        var configuration = new MultiplayerClientSessionState.Configuration
        {
            DriverConfiguration = new HcNetDriverConfiguration(),
            Deserializer = new HcNetEntityDeserializer(Kinds(isServer: false)),
            LocalPlayerArchetypeKey = Archetype,
            RemotePlayerArchetypeKey = Archetype,
            HandshakeRequestData = handshake,
            SecondsToCall = secondsToCall,
            Agreement = new[] { version },
        };
        var state = new MultiplayerClientSessionState(configuration, Way?.EndPoint ?? ServerEndPoint);
        state.LocalClientConnected += (_, _) => setup.AddSimulationStatesTo(session);
        state.LocalClientPlayerCreated += (_, player) =>
            session.RegisterPlayerInputSampler(player, new Controls(controls ?? (() => new PlayerInput { IsReady = true })));
        session.AddSessionState(state);
        return new Player(session, state);
    }

    protected void RunFrames(int count, float seconds = 1 / 60f)
    {
        for (var frame = 0; frame < count; frame++)
        {
            runtime.RunFrame(seconds);
            Way?.Pass();
        }
    }

    protected void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 900 && !isDone(); frame++)
        {
            RunFrames(1);
        }

        Assert.True(isDone(), string.Join('\n', Log));
    }

    /// <summary>The copy of an entity of one world in another.</summary>
    private protected static Entity CopyOf(Entity entity, IHcSession from, Player to) => to.Session.SimulationWorld
        .System<HcNetClientEntitySystem>().NetworkEntityMap.GetValueOrDefault(from.EntityManager.Read<HcNetEntity>(entity).netEntId);

    private static HcSession NewSession(string name)
    {
        var session = new HcSession(SimulationSystemOrder.All);
        session.Initialise(name);
        session.RegisterPlayerArchetype(Archetype, new HcPlayerArchetype());
        return session;
    }

    private HcNetEntityKind[] Kinds(bool isServer) =>
    [
        Watch(new VehicleKind(), isServer),
        Watch(new PhysicsPropKind(), isServer),
        Watch(new CoinDropZoneKind(), isServer),
        Watch(new CoinKind(), isServer),
        Watch(new GamemodeKind(), isServer),
        Watch(new ClankersPlayerKind(), isServer),
        Watch(new ProjectileKind(), isServer),
    ];

    private WatchedKind<TEntity, TSnapshot, TSpawnRequest> Watch<TEntity, TSnapshot, TSpawnRequest>(
        HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind, bool isServer)
        where TEntity : struct, IComponent
        where TSnapshot : unmanaged, IHcNetEntitySnapshotData
        where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot> => new(kind, Truth, isServer);

    private void Listen(LogEntry entry)
    {
        if (entry.Level != LogLevel.Info)
        {
            Log.Add($"{entry.Message} {entry.Exception}");
        }
    }

    internal sealed record Player(HcSession Session, MultiplayerClientSessionState State)
    {
        public EntityManager Entities => Session.EntityManager;

        public int Id => Session.SimulationWorld.System<HcNetClientSystem>().ClientNetworkId;

        public Entity Vehicle => Session.GetSessionState<SimulationSessionState>()?.GetVehicleEntityForPlayerId(Id) ?? default;

        public bool Plays => !Vehicle.IsNull;

        public Vector3 Position => Entities.Read<Translation>(Vehicle).Value;

        public HcNetClientTime Time => Entities.Singleton<HcNetClientTime>();

        /// <summary>
        /// How far the vehicle was, at the newest tick that the server has told of, from where the client had thought it to be.
        /// </summary>
        public float GetCorrection(Vector3 truth)
        {
            var histories = Session.SimulationWorld.System<HcNetClientEntitySystem>().Deserializer.PredictedPhysicsSnapshots;
            return histories.TryGetSnapshotBuffer(Vehicle, out var history)
                && history.GetSnapshotAtTick(Time.lastValidatedTick, out var foretold)
                ? Vector3.Distance(foretold.worldFromBody.Position, truth)
                : 0;
        }
    }

    private sealed class Controls(Func<PlayerInput> controls) : IHcPlayerInputSampler<PlayerInputComponent>
    {
        public PlayerInputComponent SampleInput() => new() { input = controls() };
    }
}
