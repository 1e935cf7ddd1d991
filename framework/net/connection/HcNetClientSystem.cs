using System.Net;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The client's side of its one connection: from the first call to the last word.</summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetRpcSystem>, UpdateAfter<HcNetReceiveEcbs>, UpdateAlways]
public sealed class HcNetClientSystem : EntitySystem, IHcNetClientInterface
{
    private readonly Query disconnectRequests;
    private readonly Dictionary<int, Entity> networkIdToPlayerEntity = [];
    private HcNetTicksAhead ticksAhead;

    public HcNetClientSystem(World world) : base(world)
    {
        disconnectRequests = world.Query<HcNetConnectionComponent, HcNetRequestDisconnectComponent>();
        Entities.Singleton<HcTime>().maxUpdatesPerFrame = 1;
        Entities.Add(Entities.SingletonEntity<HcTime>(), default(HcNetClientTime));
    }

    /// <summary>Asked for what goes along with the request to play. Must be set before <see cref="Connect"/>.</summary>
    public SerializeClientAuthRequestCallback? OnSerializeClientAuthRequestFunc { get; set; }

    public ClientAuthResponseCallback? OnClientAuthResponseReceivedFunc { get; set; }

    /// <summary>Called once when the connection is gone, or never came about.</summary>
    public Action<HcNetDisconnectReason>? OnClientDisconnectedFunc { get; set; }

    public RemoteClientConnectedCallback? OnRemoteClientConnectedFunc { get; set; }

    public Action<HcRpcClientDisconnected>? OnRemoteClientDisconnectedFunc { get; set; }

    /// <summary>The entity of the connection; the null entity before <see cref="Connect"/>.</summary>
    public Entity ClientConnectionEntity { get; private set; }

    /// <summary>The number that the server has given this client; 0 before.</summary>
    public int ClientNetworkId { get; private set; }

    /// <summary>The entities of all players that this client knows, its own included.</summary>
    public IReadOnlyDictionary<int, Entity> NetworkIdToPlayerEntity => networkIdToPlayerEntity;

    /// <summary>Whether the level and its entities are there, so that the client can begin to compute ahead.</summary>
    public bool ReadyForLocalSimulation { get; internal set; }

    public HcNetworkClientStatus ClientStatus => GetClientConnectionState() switch
    {
        ConnectionState.Connecting => HcNetworkClientStatus.Connecting,
        ConnectionState.Connected => Entities.Has<HcNetAcceptedClientComponent>(ClientConnectionEntity)
            ? HcNetworkClientStatus.Connected
            : HcNetworkClientStatus.AwaitingAuth,
        ConnectionState.Disconnected => HcNetworkClientStatus.Disconnected,
        _ => HcNetworkClientStatus.None,
    };

    public IPEndPoint? EndPoint { get; private set; }

    public uint PredictedTicksAheadOfServer => Entities.Singleton<HcNetClientTime>().GetPredictedTicksAheadOfServer();

    public uint RequiredPredictionTicksAheadOfServer => Entities.Singleton<HcNetClientTime>().requiredPredictionTicksAheadOfServer;

    public float AdjustedTimeScale => Entities.Singleton<HcTime>().timeScale;

    public int TotalMissedInputs => TicksAhead.TotalInputsMissed;

    public float TicksAheadFactor => TicksAhead.Factor;

    public float LossTicksAheadFactor => TicksAhead.LossFactor;

    internal ref HcNetTicksAhead TicksAhead => ref ticksAhead;

    internal int InputSendSize { get; set; }

    internal Connection ClientConnection =>
        Entities.TryRead<HcNetConnectionComponent>(ClientConnectionEntity, out var component) ? component.connection : default;

    /// <summary>Whether the server hears in every step what the player does.</summary>
    internal bool SendsInputs =>
        Entities.Singleton<HcNetClientTime>().lastValidatedTick != 0 && Entities.Has<HcNetAcceptedClientComponent>(ClientConnectionEntity);

    private HcNetRpcSystem Rpcs => World.System<HcNetRpcSystem>();

    /// <summary>Begins to call the server and to ask it whether the client may play, also once more if that was in vain. Returns the entity of the connection.</summary>
    public Entity Connect(IHcNetDriverConfiguration configuration, IPEndPoint endPoint)
    {
        var callback = OnSerializeClientAuthRequestFunc.Required();
        EndPoint = endPoint;
        Entities.Destroy(ClientConnectionEntity);
        var connection = World.System<HcNetDriverSystem>().Connect(configuration, endPoint);
        ClientConnectionEntity = HcNetConnectionComponent.CreateEntity(Entities, connection);
        var writer = new BitWriter(stackalloc byte[HcNetRpcSystem.MaxDataSize]);
        callback(ref writer);
        Rpcs.SendRpc(ClientConnectionEntity, default(HcRpcAuthRequest), ref writer);
        return ClientConnectionEntity;
    }

    public void RegisterPlayerEntity(int networkId, Entity playerEntity) => networkIdToPlayerEntity[networkId] = playerEntity;

    public int GetInputSendSize() => InputSendSize;

    public int GetSnapshotRecvSize() => World.Find<HcNetReceiveSystem>()?.LastSnapshotSize ?? 0;

    public HcNetSnapshotAckComponent GetClientAckData() =>
        Entities.TryRead<HcNetSnapshotAckComponent>(ClientConnectionEntity, out var ack) ? ack : default;

    public ConnectionState GetClientConnectionState() =>
        World.Find<HcNetDriverSystem>()?.Driver?.StateOf(ClientConnection) ?? ConnectionState.Disconnected;

    protected override void OnUpdate()
    {
        foreach (var rpc in Rpcs.Received)
        {
            Handle(rpc);
        }

        TellOfLostConnection();
        Disconnect();
    }

    protected override void OnDestroy() => Entities.Destroy(ClientConnectionEntity);

    /// <summary>Handles what the server says in the order in which it said it: who came and left again is gone.</summary>
    private void Handle(Entity rpc)
    {
        var reader = Entities.Has<Buffer<HcNetRpcByteData>>(rpc) ? new BitReader(Entities.Buffer<HcNetRpcByteData>(rpc).Bytes) : default;
        if (Entities.TryRead<HcRpcAuthResponse>(rpc, out var response))
        {
            OnResponse(response, ref reader);
        }
        else if (Entities.TryRead<HcRpcClientConnected>(rpc, out var connected) && connected.clientNetworkId != ClientNetworkId)
        {
            OnRemoteClientConnectedFunc.Required()(connected, ref reader);
        }
        else if (Entities.TryRead<HcRpcClientDisconnected>(rpc, out var left) && left.clientNetworkId != ClientNetworkId)
        {
            networkIdToPlayerEntity.Remove(left.clientNetworkId);
            OnRemoteClientDisconnectedFunc.Required()(left);
        }
    }

    private void OnResponse(in HcRpcAuthResponse response, ref BitReader reader)
    {
        if (!response.Accepted)
        {
            if (!Entities.Has<HcNetRequestDisconnectComponent>(ClientConnectionEntity))
            {
                Entities.Add(ClientConnectionEntity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.AuthFailed });
            }
        }
        else if (!Entities.Has<HcNetAcceptedClientComponent>(ClientConnectionEntity))
        {
            BeginToPlay(response, ref reader);
        }
    }

    private void BeginToPlay(in HcRpcAuthResponse response, ref BitReader reader)
    {
        Entities.Add<HcNetAcceptedClientComponent>(ClientConnectionEntity);
        Entities.Add(ClientConnectionEntity, new HcNetIdComponent { id = response.clientNetworkId });
        OnClientAuthResponseReceivedFunc.Required()(response, ref reader);
        ClientNetworkId = response.clientNetworkId;
    }

    private void TellOfLostConnection()
    {
        if (!Entities.TryRead<HcNetDisconnectedComponent>(ClientConnectionEntity, out var disconnected))
        {
            return;
        }

        Entities.Remove<HcNetDisconnectedComponent>(ClientConnectionEntity);
        Entities.Remove<HcNetAcceptedClientComponent>(ClientConnectionEntity);
        Entities.Remove<HcNetIdComponent>(ClientConnectionEntity);
        networkIdToPlayerEntity.Remove(ClientNetworkId);
        OnClientDisconnectedFunc.Required()(disconnected.reason);
    }

    private void Disconnect()
    {
        foreach (var entity in disconnectRequests.CopyEntities())
        {
            ref var connection = ref Entities.Write<HcNetConnectionComponent>(entity);
            World.System<HcNetDriverSystem>().Driver?.Disconnect(connection.connection);
            connection = default;
            var reason = Entities.Read<HcNetRequestDisconnectComponent>(entity).reason;
            Entities.Remove<HcNetRequestDisconnectComponent>(entity);
            Entities.Add(entity, new HcNetDisconnectedComponent { reason = reason });
        }
    }
}
