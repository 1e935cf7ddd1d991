using System.Net;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The server's side of all connections: who has come, who may play, who has left.</summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetRpcSystem>, UpdateAfter<HcNetReceiveEcbs>, UpdateAlways]
public sealed partial class HcNetServerSystem : EntitySystem, IHcNetServerInterface
{
    private readonly Query connections;
    private readonly Query acceptedConnections;
    private readonly HcNetNetworkIds networkIds = new();
    private readonly Dictionary<int, Entity> networkIdToPlayerEntity = [];
    private readonly HashSet<int> localPlayers = [];

    public HcNetServerSystem(World world) : base(world)
    {
        connections = world.Query<HcNetConnectionComponent, HcNetIdComponent, HcNetSnapshotAckComponent>();
        acceptedConnections = world
            .Query<HcNetConnectionComponent, HcNetAcceptedClientComponent, HcNetIdComponent, HcNetSnapshotAckComponent>()
            .Without<HcNetDisconnectedComponent, HcNetRequestDisconnectComponent>();
        refusedConnections = world.Query<RefusedClient>().Without<HcNetDisconnectedComponent, HcNetRequestDisconnectComponent>();
        disconnectRequests = world.Query<HcNetConnectionComponent, HcNetRequestDisconnectComponent>();
        disconnected = world.Query<HcNetDisconnectedComponent, HcNetIdComponent>();
        Entities.Singleton<HcTime>().maxUpdatesPerFrame = 1;
    }

    /// <summary>Asked when a client wants to play.</summary>
    public ClientAuthRequestCallback? OnClientAuthRequest { get; set; }

    /// <summary>Asked when other clients must learn of a player.</summary>
    public SerializeClientDataCallback? OnSerializeClientData { get; set; }

    /// <summary>Called with the number of a client that may play from now on.</summary>
    public Action<int>? OnClientConnected { get; set; }

    /// <summary>Called with the number of a client whose connection is gone, and why it is.</summary>
    public Action<int, HcNetDisconnectReason>? OnClientDisconnected { get; set; }

    public HcNetworkServerStatus ServerStatus { get; private set; }

    public IPEndPoint? EndPoint { get; private set; }

    public int ConnectedClientCount => acceptedConnections.Count;

    public int TotalPlayerCount => networkIdToPlayerEntity.Count;

    /// <summary>The connections whose clients play.</summary>
    public Query AcceptedNetworkConnectionQuery => acceptedConnections;

    /// <summary>The entities of all players, those at the server itself included.</summary>
    public IReadOnlyDictionary<int, Entity> NetworkIdToPlayerEntity => networkIdToPlayerEntity;

    private HcNetRpcSystem Rpcs => World.System<HcNetRpcSystem>();

    /// <summary>Begins to take calls; false when that is not possible.</summary>
    public bool Listen(IHcNetDriverConfiguration configuration, IPEndPoint endPoint)
    {
        EndPoint = endPoint;
        if (!World.System<HcNetDriverSystem>().Listen(configuration, endPoint))
        {
            return false;
        }

        ServerStatus = HcNetworkServerStatus.Listening;
        return true;
    }

    public void RegisterRemotePlayerEntity(int networkId, Entity playerEntity) => networkIdToPlayerEntity[networkId] = playerEntity;

    public bool TryGetPlayerEntity(int networkId, out Entity entity) => networkIdToPlayerEntity.TryGetValue(networkId, out entity);

    /// <summary>The id that a player registered now would get.</summary>
    public int PeekNextNetworkId(int desiredNetworkId = HcNetNetworkIds.None) => networkIds.Peek(desiredNetworkId);

    /// <summary>Gives a player at the server itself a number and tells all clients of him. Returns -1 when there is no number.</summary>
    /// <param name="playerEntity">The player.</param>
    /// <param name="desiredNetworkId">A number that a player before him had, or -1 for any.</param>
    /// <param name="networkIdAssignedCallback">Called with the number before the clients are told.</param>
    public int RegisterLocalPlayer(
        Entity playerEntity, int desiredNetworkId = HcNetNetworkIds.None, Action<int>? networkIdAssignedCallback = null)
    {
        var id = networkIds.Take(desiredNetworkId);
        if (id == HcNetNetworkIds.None || networkIdToPlayerEntity.ContainsKey(id))
        {
            EngineLog.Warning($"Trying to register local player with network id: {id}, but that id is already in use!");
            if (id != HcNetNetworkIds.None)
            {
                networkIds.GiveBack(id);
            }

            return HcNetNetworkIds.None;
        }

        networkIdToPlayerEntity.Add(id, playerEntity);
        localPlayers.Add(id);
        networkIdAssignedCallback?.Invoke(id);
        foreach (var connection in acceptedConnections)
        {
            TellOfPlayer(connection.Entity, id, isLocalPlayer: true);
        }

        return id;
    }

    /// <summary>Takes the number from a player at the server itself. False when nobody has it.</summary>
    public bool UnregisterLocalPlayer(int networkId)
    {
        if (!localPlayers.Remove(networkId))
        {
            return false;
        }

        networkIdToPlayerEntity.Remove(networkId);
        networkIds.GiveBack(networkId);
        Rpcs.BroadcastRpc(new HcRpcClientDisconnected { clientNetworkId = networkId });
        return true;
    }

    public Entity GetNetworkEntity(int networkId)
    {
        foreach (var row in connections)
        {
            if (row.Read<HcNetIdComponent>().id == networkId)
            {
                return row.Entity;
            }
        }

        return Entity.Null;
    }

    public int[] GetAllNetworkIds() => [.. connections.ToArray().Select(entity => Entities.Read<HcNetIdComponent>(entity).id)];

    public bool TryGetClientAckData(Entity connectionEntity, out HcNetSnapshotAckComponent ack) =>
        Entities.TryRead(connectionEntity, out ack);

    public int[] GetLocalPlayerNetworkIds() => [.. localPlayers];

    public int[] GetAllSnapshotSendSizes() =>
        [.. acceptedConnections.ToArray().Select(entity => Entities.Read<HcNetSnapshotAckComponent>(entity).ServerLastSentSnapshotSize)];

    protected override void OnDestroy() => Entities.Destroy(connections);
}
