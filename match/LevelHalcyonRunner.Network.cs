using System.Net;
using Orvane.Core;
using Zell.Clankers.Codecs;
using Zell.Clankers.Collections;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Matches;

/// <summary>A match with others: joining it, or being its server.</summary>
public sealed partial class LevelHalcyonRunner
{
    public const string RemotePlayerArchetypeName = "Remote Player";
    public const string ServerPlayerArchetypeName = "Server Player";
    public const string ServerAiPlayerArchetypeName = "Server AI Player";

    /// <summary>What a player reads who was in the match.</summary>
    internal const string ServerIsGone = "The server has ended the match, or the line to it is broken.";

    /// <summary>What one reads who calls a server in vain.</summary>
    public const string NoAnswer = "There is no answer: no server runs there, or something on the way keeps it from you.";

    private const float SecondsToCall = 15;

    /// <summary>Only on a server.</summary>
    public IHcSession? ServerSession { get; private set; }

    /// <summary>Only for a player who joins others.</summary>
    public MultiplayerClientSessionState? ClientSessionState { get; private set; }

    /// <summary>Only on a server.</summary>
    public MultiplayerServerSessionState? ServerSessionState { get; private set; }

    /// <summary>Why there is no server any more, for the player to read; nothing while there is one.</summary>
    public string? WhyServerIsLost { get; private set; }

    private void JoinServer(IHcSession session)
    {
        var handshake = new MutliplayerHandshakeRequestData
        {
            authenticationToken = multiplayerContext.ShownToken,
            desiredStartingVehicleId = VehicleIndex,
            funnelId = -1,
        };
        handshake.SetDesiredName(localPersistenceManager.GetPlayerName());
        var endPoint = multiplayerContext.DesiredClientEndPoint;
        var configuration = new MultiplayerClientSessionState.Configuration
        {
            DriverConfiguration = multiplayerContext.ClientDriverConfiguration,
            Deserializer = new ClankersNetworkDeserializer(),
            LocalPlayerArchetypeKey = LocalPlayerArchetypeName,
            RemotePlayerArchetypeKey = RemotePlayerArchetypeName,
            HandshakeRequestData = handshake,
            SecondsToCall = SecondsToCall,
            SecondsToReturn = endPoint.Equals(multiplayerContext.KnownServer) ? LostLine.SecondsToReturn : 0,
            ComesBack = !Mode.HasFlag(ConnectionMode.Thin),
            Agreement = MatchAgreement.Of(levelManager, gamemodeManager, vehicleManager),
        };
        ClientSessionState = new MultiplayerClientSessionState(configuration, endPoint);
        ClientSessionState.LocalClientConnected += Client_OnLocalClientConnected;
        ClientSessionState.LocalClientPlayerCreated += Client_OnLocalClientPlayerCreated;
        ClientSessionState.LocalClientDisconnected += Client_OnLocalClientDisconnected;
        EngineLog.Info($"Calling the server at {endPoint}.");
        session.AddSessionState(ClientSessionState);
        session.AddSessionState(new PlayerNameProviderState(ClientSessionState));
        if (multiplayerContext.ShowClientDiagnosticsUI)
        {
            session.AddSessionState(multiplayerContext.ClientDiagnosticsStateFactory.Create());
        }
        else if (!ServerConfiguration.IsAmongPlayers)
        {
            session.AddSessionState(new HcNetDiagnosticsKeyState(MultiplayerContext.ClientDiagnostics));
        }
    }

    /// <summary>Which match it is, only the server knows.</summary>
    private void Client_OnLocalClientConnected(int localNetworkId, MutliplayerHandshakeResponseData handshakeResponseData)
    {
        var server = handshakeResponseData.serverData;
        multiplayerContext.AuthenticatedMatchId = server.matchId;
        multiplayerContext.KnownServer = multiplayerContext.DesiredClientEndPoint;
        if (levelManager.GetLevelDefinition(server.levelIndex) is not { } level)
        {
            WhyServerIsLost = $"The server plays level {server.levelIndex}, which this game does not have.";
            EngineLog.Error(WhyServerIsLost);
            return;
        }

        // The local player comes next, and what plays for him must find its way in this level.
        RegisterArchetypes(ClientSession!, isHuman: AddBotState(ClientSession!, level, wantsBots: false));
        var gamemode = gamemodeManager.GetGamemodeConfiguration(server.gamemodeIndex);
        CreateAndAddSimulationStatesToSession(ClientSession!, levelManager, server.levelIndex, gamemode, vehicleManager);
        Picture.AddStates(ClientSession!, server.levelIndex, gamemode);
    }

    private void Client_OnLocalClientDisconnected(HcNetDisconnectReason reason)
    {
        WhyServerIsLost = (reason, LocalPlayer) switch
        {
            (HcNetDisconnectReason.AuthFailed, _) => "The server lets nobody else in: all seats are taken.",
            (HcNetDisconnectReason.OtherVersion, _) => OtherVersion.Reason,
            (HcNetDisconnectReason.NotInvited, _) => "The server waits for other players: you are not on the list of this match.",
            (_, null) => NoAnswer,
            _ => ServerIsGone,
        };
        EngineLog.Info(WhyServerIsLost);
    }

    private void Client_OnLocalClientPlayerCreated(int networkId, IHcPlayer player)
    {
        LocalPlayer = player;
        ClientSession!.QueueWorldModifier((_, _) => Picture.SetReady(player));
    }

    private void StartServer(LevelDefinition level, int levelIndex, GamemodeConfiguration? gamemode)
    {
        ServerSession = new HcSession(SimulationSystemOrder.All);
        ServerSession.Initialise("Clankers Server");
        ServerSession.AssetLoadFailed += NoteFailure;
        if (level.CanRunWithAI())
        {
            ServerSession.AddSessionState(levelManager.GetAIStateFromLevel(level.levelName));
        }

        ServerSession.RegisterPlayerArchetype(ServerPlayerArchetypeName, new HcPlayerArchetype());
        var bot = new HcPlayerArchetype();
        bot.AddPlayerStateFactory(CreateBot);
        ServerSession.RegisterPlayerArchetype(ServerAiPlayerArchetypeName, bot);

        var dedicated = Mode.HasFlag(ConnectionMode.Multiplay) ? multiplayerContext.DedicatedServerConfiguration : null;
        dedicated ??= new DedicatedServerConfiguration();
        var configuration = dedicated.ServerConfig with
        {
            AuthenticatedMatchId = multiplayerContext.AuthenticatedMatchId,
            LevelIndex = levelIndex,
            GamemodeIndex = gamemodeManager.DesiredGamemodeId,
            VehicleTypeCount = vehicleManager.GetAllVehicleIndexes().Count,
            DriverConfiguration = multiplayerContext.ServerDriverConfiguration,
            Agreement = MatchAgreement.Of(levelManager, gamemodeManager, vehicleManager),
            BotRules = level.CanRunWithAI()
                ? dedicated.ServerConfig.BotRules | MultiplayerServerSessionState.BotSpawnRules.ReplaceDisconnectedPlayers
                : MultiplayerServerSessionState.BotSpawnRules.NoBots,
        };
        var endPoint = multiplayerContext.DesiredServerEndPoint;
        ServerSessionState = new MultiplayerServerSessionState(configuration, endPoint);

        // Who wants to play the next match, too, calls where this one was. Any free port becomes that one.
        ServerSessionState.Listening += port => multiplayerContext.DesiredServerEndPoint = new IPEndPoint(endPoint.Address, port);
        ServerSession.AddSessionState(ServerSessionState);
        CreateAndAddSimulationStatesToSession(ServerSession, levelManager, levelIndex, gamemode, vehicleManager);
        if (gamemode is not null)
        {
            ServerSession.CreateAndAddSessionState<GamemodeResultsSessionState>();
        }

        if (multiplayerContext.ShowServerDiagnosticsUI)
        {
            ServerSession.AddSessionState(multiplayerContext.ServerDiagnosticsStateFactory.Create());
        }
    }
}
