using Zell.Clankers.Codecs;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>A match with others: joining it, or being its server.</summary>
public sealed partial class LevelHalcyonRunner
{
    public const string RemotePlayerArchetypeName = "Remote Player";
    public const string ServerPlayerArchetypeName = "Server Player";

    private const string ClientDiagnostics = "data/network/client-diagnostics";

    /// <summary>Only on a server.</summary>
    public IHcSession? ServerSession { get; private set; }

    /// <summary>Only for a player who joins others.</summary>
    public MultiplayerClientSessionState? ClientSessionState { get; private set; }

    /// <summary>Only on a server.</summary>
    public MultiplayerServerSessionState? ServerSessionState { get; private set; }

    /// <summary>Why there is no server any more, for the player to read; nothing while there is one.</summary>
    public string? WhyServerIsLost { get; private set; }

    private IHcNetDriverConfiguration DriverConfiguration =>
        network.DriverConfiguration ?? Runtime.Current.Content.Load<HcNetDriverConfiguration>("data/network/settings").Now();

    private void JoinServer(IHcSession session)
    {
        var vehicle = content.GetVehicleIndex(selection.Vehicle, 0);
        var handshake = new MutliplayerHandshakeRequestData { desiredStartingVehicleId = vehicle, funnelId = -1 };
        handshake.SetDesiredName(selection.PlayerName);
        var configuration = new MultiplayerClientSessionState.Configuration
        {
            DriverConfiguration = DriverConfiguration,
            Deserializer = new ClankersNetworkDeserializer(),
            LocalPlayerArchetypeKey = LocalPlayerArchetypeName,
            RemotePlayerArchetypeKey = RemotePlayerArchetypeName,
            HandshakeRequestData = handshake,
        };
        ClientSessionState = new MultiplayerClientSessionState(configuration, network.DesiredClientEndPoint);
        ClientSessionState.LocalClientConnected += Client_OnLocalClientConnected;
        ClientSessionState.LocalClientPlayerCreated += Client_OnLocalClientPlayerCreated;
        ClientSessionState.LocalClientDisconnected += Client_OnLocalClientDisconnected;
        EngineLog.Info($"Calling the server at {network.DesiredClientEndPoint}.");
        session.AddSessionState(ClientSessionState);
        session.AddSessionState(new PlayerNameProviderState(ClientSessionState));
        session.AddSessionState(new HcNetDiagnosticsKeyState(ClientDiagnostics));
    }

    /// <summary>Which match it is, only the server knows.</summary>
    private void Client_OnLocalClientConnected(int localNetworkId, MutliplayerHandshakeResponseData handshakeResponseData)
    {
        var index = handshakeResponseData.serverData.levelIndex;
        if (index < 0 || index >= MatchContent.Levels.Length)
        {
            WhyServerIsLost = $"The server plays level {index}, which this game does not have.";
            EngineLog.Error(WhyServerIsLost);
            return;
        }

        CreateAndAddSimulationStatesToSession(ClientSession!, MatchContent.Levels[index], content);
        picture?.AddStates(ClientSession!, MatchContent.Levels[index], content.GetGamemodeConfiguration(MatchContent.Levels[index]));
    }

    private void Client_OnLocalClientDisconnected(HcNetDisconnectReason reason)
    {
        WhyServerIsLost = (reason, LocalPlayer) switch
        {
            (HcNetDisconnectReason.AuthFailed, _) => "The server lets nobody else in: it is full, or another version of the game.",
            (_, null) => "There is no answer: no server runs there, or something on the way keeps it from you.",
            _ => "The server has ended the match, or the line to it is broken.",
        };
        EngineLog.Info(WhyServerIsLost);
    }

    private void Client_OnLocalClientPlayerCreated(int networkId, IHcPlayer player)
    {
        LocalPlayer = player;
        ClientSession!.QueueWorldModifier((_, _) => picture?.SetReady(player));
    }

    private void StartServer()
    {
        ServerSession = new HcSession(SimulationSystemOrder.All);
        ServerSession.Initialise("Clankers Server");
        ServerSession.AssetLoadFailed += NoteFailure;
        ServerSession.RegisterPlayerArchetype(ServerPlayerArchetypeName, new HcPlayerArchetype());
        var configuration = new MultiplayerServerSessionState.Configuration
        {
            DriverConfiguration = DriverConfiguration,
            Serializer = new ClankersNetworkSerializer(),
            ServerPlayerArchetypeKey = ServerPlayerArchetypeName,
            ServerData = new MultiplayerServerData { levelIndex = MatchContent.Levels.IndexOf(selection.Level) },
        };
        ServerSessionState = new MultiplayerServerSessionState(configuration, network.DesiredServerEndPoint);
        ServerSession.AddSessionState(ServerSessionState);
        CreateAndAddSimulationStatesToSession(ServerSession, selection.Level, content);
    }
}
