using System.Net;
using Zell.Clankers.Codecs;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Decides who may play on a server, and tells everybody who is there.</summary>
public sealed class MultiplayerServerSessionState(MultiplayerServerSessionState.Configuration configuration, IPEndPoint endPoint)
    : HcNetServerSessionState<PlayerInput, PlayerInputComponent>(
        configuration.DriverConfiguration, endPoint, configuration.Serializer, configuration.ServerPlayerArchetypeKey)
{
    private readonly Dictionary<int, MultiplayerPlayerData> playerDataStorage = [];
    private readonly HashSet<int> players = [];
    private IHcSession session = null!;
    private long nextUniqueId;

    public event Action<int, MultiplayerPlayerData>? ClientConnected;

    public event Action<int>? ClientDisconnected;

    /// <summary>Whether nobody can join, because the server can't listen where it was told to.</summary>
    public bool HasFailedToListen { get; private set; }

    private MultiplayerServerData ServerData => new()
    {
        matchId = configuration.AuthenticatedMatchId,
        levelIndex = configuration.LevelIndex,
        gamemodeIndex = configuration.GamemodeIndex,
    };

    public override void InitState(IHcSession session)
    {
        this.session = session;
        base.InitState(session);
    }

    /// <summary>The player's own number; 0 for somebody who was never here.</summary>
    public long GetPlayerUniqueIdFromClientNetworkId(int networkId) =>
        playerDataStorage.GetValueOrDefault(networkId).playerConfig.uniquePlayerId;

    protected override void OnListening() => 
        EngineLog.Info($"The server listens on port {session.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort}.");

    protected override void OnListeningFailed() => HasFailedToListen = true;

    protected override bool OnRemoteClientAuthRequest(
        in HcRpcAuthRequest request, int clientNetworkId, ref BitReader reader, ref BitWriter writer)
    {
        var handshake = default(MutliplayerHandshakeRequestData);
        handshake.Deserialize(ref reader);
        if (reader.FailedReads > 0 || Server!.ConnectedClientCount >= configuration.MaxAllowedPlayers)
        {
            return false;
        }

        var player = new MultiplayerPlayerData
        {
            name = handshake.desiredName,
            playerConfig = new PlayerConfigComponent
            {
                startingVehicleId = handshake.desiredStartingVehicleId,
                uniquePlayerId = ++nextUniqueId,
            },
        };
        playerDataStorage[clientNetworkId] = player;
        new MutliplayerHandshakeResponseData { serverData = ServerData, LocalPlayerData = player }.Serialize(ref writer);
        return true;
    }

    protected override void OnSerializeRemoteClientData(int clientNetworkId, bool isLocalPlayer, ref BitWriter writer)
    {
        var player = playerDataStorage[clientNetworkId];
        player.isBot = isLocalPlayer;
        player.Serialize(ref writer);
    }

    protected override void OnClientConnected(int clientNetworkId, IHcPlayer player)
    {
        var data = playerDataStorage[clientNetworkId];
        players.Add(clientNetworkId);
        player.AddPlayerState(session, new PlayerConfigState(data.playerConfig));
        EngineLog.Info($"Player Connected: {clientNetworkId} {data.playerConfig.uniquePlayerId} {data.name}");
        ClientConnected?.Invoke(clientNetworkId, data);
    }

    protected override void OnClientDisconnected(int clientNetworkId)
    {
        if (!players.Remove(clientNetworkId))
        {
            // A caller who never got in.
            return;
        }

        EngineLog.Info($"Player Disconnected: {clientNetworkId} {playerDataStorage.GetValueOrDefault(clientNetworkId).name}");
        ClientDisconnected?.Invoke(clientNetworkId);
    }

    public sealed record Configuration
    {
        public IHcNetDriverConfiguration DriverConfiguration { get; init; } = new HcNetDriverConfiguration();

        public IHcNetEntitySerializer Serializer { get; init; } = new ClankersNetworkSerializer();

        /// <summary>The seats of the match, for people and bots together.</summary>
        public int MaxAllowedPlayers { get; init; } = 6;

        public string ServerPlayerArchetypeKey { get; init; } = LevelHalcyonRunner.ServerPlayerArchetypeName;

        public string AiBotArchetypeKey { get; init; } = LevelHalcyonRunner.ServerAiPlayerArchetypeName;

        /// <summary>0 for a match that nobody keeps account of.</summary>
        public long AuthenticatedMatchId { get; init; }

        public int LevelIndex { get; init; }

        public int GamemodeIndex { get; init; }
    }
}
