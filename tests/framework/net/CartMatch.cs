using System.Net;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>A server and its clients in one process, each with a session of its own, over sockets.</summary>
public abstract class CartMatch : IDisposable
{
    private readonly ErrorLog errors = new();
    private readonly SteppedRuntime runtime = new();
    private readonly Dictionary<(uint Tick, int Id), MotionSnapshot> truth = [];

    protected CartMatch()
    {
        EngineLog.WrittenOnThisThread += Log.Add;
    }

    private protected HcNetDriverConfiguration Configuration { get; } = new();

    private protected List<LogEntry> Log { get; } = [];

    private protected HcSession ServerSession { get; private set; } = null!;

    private protected CartServer Server { get; private set; } = null!;

    private protected EntityManager ServerEntities => ServerSession.EntityManager;

    /// <summary>How many records clients were given that were not what the server had recorded.</summary>
    private protected int WrongRecords { get; private set; }

    private protected int RightRecords { get; private set; }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Log.Add;
        runtime.Dispose();
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The errors so far. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => errors.Take();

    /// <summary>Whether the server's records are kept to be compared.</summary>
    private protected bool Keeping { get; set; } = true;

    private protected void StartServer(int port = 0, int placedCarts = 0)
    {
        ServerSession = NewSession("Server");
        PlaceCarts(ServerSession.EntityManager, placedCarts);
        Server = new CartServer(Configuration, new IPEndPoint(IPAddress.Loopback, port), [new MotionKind<Cart>(), .. OtherKinds()]);
        ServerSession.AddSessionState(Server);
        AddRules(ServerSession);
        RunFrames(1);
    }

    private protected Player Join(byte word = 1, Func<CartInput>? controls = null, int placedCarts = 0)
    {
        var session = NewSession("Client");
        PlaceCarts(session.EntityManager, placedCarts);
        var port = ServerSession.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort;
        var state = new CartClient(
            new HcNetDriverConfiguration(),
            new IPEndPoint(IPAddress.Loopback, port),
            word,
            controls ?? (() => default),
            [new MotionKind<Cart>(Check), .. OtherKinds()]);
        session.AddSessionState(state);
        AddRules(session);
        return new Player(session, state);
    }

    private protected void RunFrames(int count, float framesPerSecond = 60)
    {
        for (var frame = 0; frame < count; frame++)
        {
            runtime.RunFrame(1 / framesPerSecond);
            if (Keeping)
            {
                Remember();
            }
        }
    }

    private protected void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 600 && !isDone(); frame++)
        {
            RunFrames(1);
        }

        Assert.True(isDone());
    }

    private protected static float PositionOf(EntityManager entities, int playerId) => MotionOf(entities, playerId).Position;

    private protected static Motion MotionOf(EntityManager entities, int playerId)
    {
        foreach (var cart in entities.Query<Cart, Motion, HcOwnedByPlayer>())
        {
            if (cart.Read<HcOwnedByPlayer>().playerId == playerId)
            {
                return cart.Read<Motion>();
            }
        }

        return new Motion { Position = float.NaN };
    }

    private static HcSession NewSession(string name)
    {
        var session = new HcSession();
        session.Initialise(name);
        session.RegisterPlayerArchetype("player", new HcPlayerArchetype());
        return session;
    }

    private protected virtual HcNetEntityKind[] OtherKinds() => [new MotionKind<Stone>()];

    private protected virtual void AddRules(HcSession session)
    {
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<CartSpawnSystem>();
            context.RequestSystem<StoneSpawnSystem>();
            context.RequestSystem<MotionRule>();
        });
    }

    /// <summary>Puts carts without an owner into a level, in another order in each copy of it.</summary>
    private static void PlaceCarts(EntityManager entities, int count)
    {
        foreach (var hash in Enumerable.Range(1, count).OrderBy(_ => Random.Shared.Next()))
        {
            var cart = HcNetUtility.CreatePredictedNetworkEntity<Cart>(entities);
            entities.Add(cart, new HcOwnedByPlayer { playerId = -hash });
            entities.Add<Motion>(cart);
            entities.Add(entities.Create(), new HcNetPreExistingEntity { netEntity = cart, uniqueHash = (ulong)hash << 61 });
        }
    }

    /// <summary>Keeps what the server has recorded of its carts.</summary>
    private void Remember()
    {
        var tick = ServerSession.GetTimeComponent().simulationTick + 1;
        foreach (var cart in ServerEntities.Query<Cart, HcNetEntity, Motion, HcOwnedByPlayer>())
        {
            var snapshot = new MotionSnapshot { Tick = tick };
            new MotionKind<Cart>().Save(cart, ref snapshot, default);
            truth[(tick, cart.Read<HcNetEntity>().netEntId)] = snapshot;
        }
    }

    private void Check(int netEntId, MotionSnapshot snapshot)
    {
        if (truth.TryGetValue((snapshot.Tick, netEntId), out var right) && right.Equals(snapshot))
        {
            RightRecords++;
        }
        else
        {
            WrongRecords++;
        }
    }

    internal sealed record Player(HcSession Session, CartClient State)
    {
        public EntityManager Entities => Session.EntityManager;

        public int Id => Session.SimulationWorld.System<HcNetClientSystem>().ClientNetworkId;

        public HcNetClientTime Time => Entities.Singleton<HcNetClientTime>();

        public bool Plays => State.Client?.ClientStatus == HcNetworkClientStatus.Connected && Time.lastValidatedTick > 0;
    }
}
