using System.Net;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Decides who may play on a server, lets bots take the empty seats, and tells everybody who is there.</summary>
public sealed partial class MultiplayerServerSessionState(MultiplayerServerSessionState.Configuration configuration, IPEndPoint endPoint)
    : HcNetServerSessionState<PlayerInput, PlayerInputComponent>(
        configuration.DriverConfiguration, endPoint, configuration.Serializer, configuration.ServerPlayerArchetypeKey)
{
    /// <summary>Also of players who have left.</summary>
    private readonly Dictionary<int, long> clientNetworkIdToUniqueId = [];

    private readonly Dictionary<long, MultiplayerPlayerData> playerDataStorage = [];
    private readonly Dictionary<Hash128, long> playerAuthTokenToUniqueIdMap = [];

    /// <summary>The clients who play, by their network ids.</summary>
    private readonly HashSet<int> players = [];

    /// <summary>Of those the clients who have come anew over another connection, and so go now.</summary>
    private readonly HashSet<int> abandoned = [];

    private IHcSession session = null!;
    private long nextUniqueId;

    /// <summary>Players can join from now on, at this port.</summary>
    public event Action<int>? Listening;

    public event Action<int, MultiplayerPlayerData>? ClientConnected;

    public event Action<int, HcNetDisconnectReason>? ClientDisconnected;

    /// <summary>Whether nobody can join, because the server can't listen where it was told to.</summary>
    public bool HasFailedToListen { get; private set; }

    public override void InitState(IHcSession session)
    {
        this.session = session;
        session.AddPostEcsUpdateCallback(OnPostEcsUpdate);
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        base.DestroyState(session);
        session.RemovePostEcsUpdateCallback(OnPostEcsUpdate);
    }

    /// <summary>The player's own number; 0 for somebody who was never here.</summary>
    public long GetPlayerUniqueIdFromClientNetworkId(int networkId) => clientNetworkIdToUniqueId.GetValueOrDefault(networkId);

    /// <summary>The number of somebody on the list of players, once he has joined.</summary>
    public bool TryGetPlayerUniqueIdFromAuthToken(Hash128 token, out long uniqueId) =>
        playerAuthTokenToUniqueIdMap.TryGetValue(token, out uniqueId);

    public long GetNextUniqueId() => ++nextUniqueId;

    protected override ReadOnlyMemory<byte> Agreement => configuration.Agreement;

    /// <summary>Where players are listed, strangers get no place at all.</summary>
    protected override IReadOnlyCollection<Hash128> Invitations => [.. configuration.PlayerAuthentications.Select(player => player.Token)];

    protected override void OnListening()
    {
        var port = session.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort;
        EngineLog.Info($"The server listens on port {port}.");
        Listening?.Invoke(port);
    }

    protected override void OnListeningFailed() => HasFailedToListen = true;

    protected override bool OnRemoteClientAuthRequest(
        in HcRpcAuthRequest request, int clientNetworkId, ref BitReader reader, ref BitWriter writer)
    {
        var handshake = default(MutliplayerHandshakeRequestData);
        handshake.Deserialize(ref reader);
        if (reader.FailedReads > 0)
        {
            return false;
        }

        AuthenticatedPlayerData? known = null;
        if (configuration.UsePlayerAuthentication)
        {
            known = configuration.PlayerAuthentications.FirstOrDefault(player => player.Token == handshake.authenticationToken);
            if (known is null)
            {
                return false;
            }
        }

        LeaveOldConnection(handshake.authenticationToken);

        // Who leaves just now still has his seat, and a bot may take over from him.
        if (players.Count - abandoned.Count >= configuration.MaxAllowedPlayers)
        {
            return false;
        }

        var player = new MultiplayerPlayerData
        {
            name = known is null ? handshake.desiredName : PlayerName.Clean(known.Name),
            playerConfig = new PlayerConfigComponent
            {
                startingVehicleId = GetVehicle(known, handshake.desiredStartingVehicleId),
                uniquePlayerId = handshake.authenticationToken == default ? GetNextUniqueId() : GetUniqueId(handshake.authenticationToken),
            },
        };
        Remember(clientNetworkId, player);
        new MutliplayerHandshakeResponseData { serverData = configuration.ServerData, LocalPlayerData = player }.Serialize(ref writer);
        return true;
    }

    protected override void OnSerializeRemoteClientData(int clientNetworkId, bool isLocalPlayer, ref BitWriter writer)
    {
        var player = GetData(clientNetworkId);
        player.isBot = isLocalPlayer;
        player.Serialize(ref writer);
    }

    protected override void OnClientConnected(int clientNetworkId, IHcPlayer player)
    {
        var data = GetData(clientNetworkId);
        players.Add(clientNetworkId);
        GiveBackVehicle(data.playerConfig.uniquePlayerId, player);
        MakeRoomFor(data.playerConfig.uniquePlayerId);
        player.AddPlayerState(session, new PlayerConfigState(data.playerConfig));
        EngineLog.Info($"Player Connected: {clientNetworkId} {data.playerConfig.uniquePlayerId} {data.name}");
        ClientConnected?.Invoke(clientNetworkId, data);
        FillSeats();
    }

    protected override void OnClientDisconnected(int clientNetworkId, HcNetDisconnectReason reason)
    {
        abandoned.Remove(clientNetworkId);
        if (!players.Remove(clientNetworkId))
        {
            // A caller who never got in.
            return;
        }

        EngineLog.Info($"Player Disconnected: {clientNetworkId} {GetData(clientNetworkId).name}");
        ClientDisconnected?.Invoke(clientNetworkId, reason);
    }

    private void Remember(int networkId, in MultiplayerPlayerData player)
    {
        clientNetworkIdToUniqueId[networkId] = player.playerConfig.uniquePlayerId;
        playerDataStorage[player.playerConfig.uniquePlayerId] = player;
    }

    private MultiplayerPlayerData GetData(int networkId) =>
        playerDataStorage.GetValueOrDefault(GetPlayerUniqueIdFromClientNetworkId(networkId), new MultiplayerPlayerData { name = "" });

    private long GetUniqueId(Hash128 token)
    {
        if (!playerAuthTokenToUniqueIdMap.TryGetValue(token, out var uniqueId))
        {
            uniqueId = playerAuthTokenToUniqueIdMap[token] = GetNextUniqueId();
        }

        return uniqueId;
    }

    /// <summary>Who has lost his line comes back before the server knows that, and takes his own seat.</summary>
    private void LeaveOldConnection(Hash128 token)
    {
        if (!TryGetPlayerUniqueIdFromAuthToken(token, out var uniqueId))
        {
            return;
        }

        foreach (var networkId in players)
        {
            if (GetPlayerUniqueIdFromClientNetworkId(networkId) == uniqueId && abandoned.Add(networkId))
            {
                session.EntityManager.Add(
                    Server!.GetNetworkEntity(networkId), new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.Requested });
            }
        }
    }
}
