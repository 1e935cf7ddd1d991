using System.Net;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Joins the match of a server, and knows who plays there.</summary>
public sealed class MultiplayerClientSessionState(MultiplayerClientSessionState.Configuration configuration, IPEndPoint endPoint)
    : HcNetClientSessionState<PlayerInput, PlayerInputComponent>(
        configuration.DriverConfiguration,
        endPoint,
        configuration.Deserializer,
        configuration.LocalPlayerArchetypeKey,
        configuration.RemotePlayerArchetypeKey), IPlayerNameProvider
{
    private const float SecondsBetweenCalls = 2;
    private const int SilenceMs = 1000;

    private readonly Dictionary<int, long> clientNetworkIdToUniqueId = [];
    private readonly Dictionary<long, MultiplayerPlayerData> userDataStorage = [];
    private IHcSession session = null!;
    private bool hasBeenIn;
    private float secondsCalled;
    private float secondsUntilCall;
    private LostLine? lostLine;

    /// <summary>The server lets the player in and says which match it plays.</summary>
    public event Action<int, MutliplayerHandshakeResponseData>? LocalClientConnected;

    public event Action<int, IHcPlayer>? LocalClientPlayerCreated;

    public event Action<HcNetDisconnectReason>? LocalClientDisconnected;

    public event Action<int, MultiplayerPlayerData>? RemoteClientConnected;

    public event Action<int>? RemoteClientDisconnected;

    /// <summary>Whether the line to the server was lost and is back: the match goes on there, and he can join it anew.</summary>
    public bool IsLineBack => lostLine is { IsBack: true };

    /// <summary>Whether the server has not answered, and is called again all the same.</summary>
    public bool IsCallingInVain { get; private set; }

    /// <summary>Whether anything comes from the server. How long it may be silent is decided here.</summary>
    public bool IsServerHeard => Client?.GetClientAckData() is { LastReceivedRemoteTime: not 0 } ack
        && unchecked(HcNetUtility.GetTimestampMs() - ack.LastReceiveTimestamp) < SilenceMs;

    public override void InitState(IHcSession session)
    {
        this.session = session;
        session.AddPreEcsUpdateCallback(OnPreEcsUpdate);
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        base.DestroyState(session);
        session.RemovePreEcsUpdateCallback(OnPreEcsUpdate);
    }

    /// <summary>The player's own number; 0 for somebody who is not here.</summary>
    public long GetPlayerUniqueIdFromClientNetworkId(int clientNetworkId) => clientNetworkIdToUniqueId.GetValueOrDefault(clientNetworkId);

    public string GetPlayerName(int playerIndex) => GetPlayerNameFromUniqueId(GetPlayerUniqueIdFromClientNetworkId(playerIndex));

    /// <summary>Also names players who have left; nothing for somebody who was never here.</summary>
    public string GetPlayerNameFromUniqueId(long playerUniqueId) => userDataStorage.GetValueOrDefault(playerUniqueId).name ?? "";

    protected override ReadOnlyMemory<byte> Agreement => configuration.Agreement;

    protected override Hash128 Invitation => configuration.HandshakeRequestData.authenticationToken;

    protected override void OnSerializeLocalClientAuth(ref BitWriter writer) => configuration.HandshakeRequestData.Serialize(ref writer);

    protected override void OnLocalClientAuthResponse(in HcRpcAuthResponse response, ref BitReader reader)
    {
        var answer = default(MutliplayerHandshakeResponseData);
        answer.Deserialize(ref reader);
        var player = answer.LocalPlayerData;
        Remember(response.clientNetworkId, player);
        EngineLog.Info(
            $"CLIENT: Local Client Authenticated: {response.clientNetworkId}, {player.playerConfig.uniquePlayerId}, {player.name}, "
            + $"{answer.serverData.levelIndex}");
        (hasBeenIn, IsCallingInVain) = (true, false);
        LocalClientConnected?.Invoke(response.clientNetworkId, answer);
    }

    protected override void OnLocalClientPlayerCreated(int networkId, IHcPlayer player)
    {
        AddConfiguration(networkId, player);
        LocalClientPlayerCreated?.Invoke(networkId, player);
    }

    /// <summary>Who has lost his line sees the match stand still, until it is back or he has waited long enough.</summary>
    protected override bool OnLocalPlayerAboutToBeDestroyed(HcNetDisconnectReason reason)
    {
        var isOver = session.GetSessionState<GamemodeSimulationState>() is { IsOver: true };
        if (reason != HcNetDisconnectReason.LostConnection || isOver || !configuration.ComesBack)
        {
            return true;
        }

        EngineLog.Info("CLIENT: The line to the server is lost. Calling it again.");
        lostLine = new LostLine(session.SimulationWorld.System<HcNetDriverSystem>(), configuration.DriverConfiguration, Client!.EndPoint!);
        return false;
    }

    protected override void OnLocalClientDisconnected(HcNetDisconnectReason reason)
    {
        EngineLog.Info($"CLIENT: Local Client Disconnected: {reason}");
        var patience = reason switch
        {
            HcNetDisconnectReason.AuthFailed => configuration.SecondsToCall,
            HcNetDisconnectReason.Requested when !hasBeenIn => configuration.SecondsToCall,
            HcNetDisconnectReason.LostConnection when !hasBeenIn => configuration.SecondsToReturn,
            _ => 0,
        };
        if (secondsCalled < patience)
        {
            IsCallingInVain = reason == HcNetDisconnectReason.LostConnection;
            secondsUntilCall = SecondsBetweenCalls;
            return;
        }

        LocalClientDisconnected?.Invoke(reason);
    }

    /// <summary>
    /// In a full match a seat may become free, most of all that of somebody who has lost his line and comes back. And whom a crowd of callers
    /// has pushed out before he was let in may have more luck.
    /// </summary>
    private void OnPreEcsUpdate()
    {
        var deltaTime = Runtime.Current.Time.RealDeltaTime;
        secondsCalled += deltaTime;
        if (secondsUntilCall > 0)
        {
            secondsUntilCall -= deltaTime;
            if (secondsUntilCall <= 0)
            {
                CallAgain();
            }
        }

        lostLine?.Update(deltaTime);
        if (lostLine is { IsGivenUp: true })
        {
            lostLine = null;
            RemoveLocalPlayer(HcNetDisconnectReason.LostConnection);
        }
    }

    protected override void OnRemoteClientConnected(in HcRpcClientConnected connected, ref BitReader reader)
    {
        var player = default(MultiplayerPlayerData);
        player.Deserialize(ref reader);
        Remember(connected.clientNetworkId, player);
        EngineLog.Info(
            $"CLIENT: Remote Client Connected: remote id: {connected.clientNetworkId}, name: {player.name} (Is Bot: {player.isBot})");
        RemoteClientConnected?.Invoke(connected.clientNetworkId, player);
    }

    protected override void OnRemotePlayerCreated(int networkId, IHcPlayer player) => AddConfiguration(networkId, player);

    protected override void OnRemoteClientDisconnected(in HcRpcClientDisconnected disconnected)
    {
        clientNetworkIdToUniqueId.Remove(disconnected.clientNetworkId);
        EngineLog.Info($"CLIENT: Remote Client Disconnected: remote id: {disconnected.clientNetworkId}");
        RemoteClientDisconnected?.Invoke(disconnected.clientNetworkId);
    }

    private void Remember(int networkId, in MultiplayerPlayerData player)
    {
        clientNetworkIdToUniqueId[networkId] = player.playerConfig.uniquePlayerId;
        userDataStorage[player.playerConfig.uniquePlayerId] = player;
    }

    private void AddConfiguration(int networkId, IHcPlayer player)
    {
        var data = userDataStorage[GetPlayerUniqueIdFromClientNetworkId(networkId)];
        player.AddPlayerState(session, new PlayerConfigState(data.playerConfig));
    }

    public sealed record Configuration
    {
        public required IHcNetDriverConfiguration DriverConfiguration { get; init; }

        public required IHcNetEntityDeserializer Deserializer { get; init; }

        public required string LocalPlayerArchetypeKey { get; init; }

        public required string RemotePlayerArchetypeKey { get; init; }

        public MutliplayerHandshakeRequestData HandshakeRequestData { get; init; }

        /// <summary>For how long to ask again where there is no free seat.</summary>
        public float SecondsToCall { get; init; }

        /// <summary>For how long to call again where nobody answers.</summary>
        public float SecondsToReturn { get; init; }

        /// <summary>Whether somebody would join the match again whose line was lost and is back.</summary>
        public bool ComesBack { get; init; }

        /// <inheritdoc cref="MatchAgreement"/>
        public ReadOnlyMemory<byte> Agreement { get; init; }
    }
}
