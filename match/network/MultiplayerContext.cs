using System.Net;
using Zell.Clankers.Matchmaking;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Says how the next match is played: alone or over a network, with whom, and who keeps account of it.</summary>
public sealed class MultiplayerContext(
    IHcNetDriverConfiguration clientDriverConfiguration,
    IHcNetDriverConfiguration serverDriverConfiguration,
    HcNetClientDiagnosticsStateFactory? clientDiagnosticsFactory,
    HcNetServerDiagnosticsStateFactory? serverDiagnosticsFactory) : IDisposable
{
    public const string ClientDiagnostics = "data/network/client-diagnostics";
    public const string ServerDiagnostics = "data/network/server-diagnostics";

    private const int MostTicksAhead = 16;
    private const int SlowestLineMs = 5000;

    /// <summary>By which a server that has no list of players knows the local one again when he has lost his line.</summary>
    private readonly Hash128 guest = Hash128Utility.GuidToHash128(Guid.NewGuid().ToString());

    /// <summary>What this program is in the match.</summary>
    [Flags]
    public enum ConnectionMode
    {
        None = 0,
        SinglePlayer = 1,
        Client = 2,
        Server = 4,

        /// <summary>Plays, and others can join.</summary>
        ClientAndServer = Client | Server,

        /// <summary>A matchmaker has brought the players together.</summary>
        Multiplay = 8,
        MultiplayClient = Multiplay | Client,
        MultiplayServer = Multiplay | Server,

        /// <summary>Without a picture.</summary>
        Thin = 16,
        ThinClient = Thin | Client,
    }

    public ConnectionMode DesiredConnectionMode { get; set; } = ConnectionMode.SinglePlayer;

    /// <summary>Whether somebody plays here; if not, it is only a server.</summary>
    public bool HasPlayer => (DesiredConnectionMode & (ConnectionMode.SinglePlayer | ConnectionMode.Client)) != 0;

    /// <summary>Where a client finds its server.</summary>
    public IPEndPoint DesiredClientEndPoint { get; set; } = new(IPAddress.Loopback, 0);

    /// <summary>The server that has let the player in last. He gives it up less quickly than one that may never have been there.</summary>
    public IPEndPoint? KnownServer { get; set; }

    /// <summary>Where a server listens.</summary>
    public IPEndPoint DesiredServerEndPoint { get; set; } = new(IPAddress.Any, 0);

    /// <summary>Proves to the server of a match that was found for him who the local player is. A secret.</summary>
    public Hash128 ClientAuthenticationToken { get; set; }

    /// <summary>By which any server knows the local player.</summary>
    public Hash128 ShownToken => ClientAuthenticationToken == default ? guest : ClientAuthenticationToken;

    public long ClientFunnelId { get; set; }

    public string? ClientMatchmakingTicketId { get; set; }

    /// <summary>0 for a match that nobody keeps account of.</summary>
    public long AuthenticatedMatchId { get; set; }

    public MultiplayerDriverConfig ClientDriverConfiguration { get; } = new(clientDriverConfiguration);

    public MultiplayerDriverConfig ServerDriverConfiguration { get; } = new(serverDriverConfiguration);

    /// <summary>Those of the game's content, unless somebody brought others. They are loaded only if somebody wants to see them.</summary>
    public HcNetClientDiagnosticsStateFactory ClientDiagnosticsStateFactory =>
        clientDiagnosticsFactory ?? Runtime.Current.Content.Load<HcNetClientDiagnosticsStateFactory>(ClientDiagnostics).Now();

    public bool ShowClientDiagnosticsUI { get; private set; }

    /// <inheritdoc cref="ClientDiagnosticsStateFactory"/>
    public HcNetServerDiagnosticsStateFactory ServerDiagnosticsStateFactory =>
        serverDiagnosticsFactory ?? Runtime.Current.Content.Load<HcNetServerDiagnosticsStateFactory>(ServerDiagnostics).Now();

    public bool ShowServerDiagnosticsUI { get; private set; }

    /// <summary>What a server was told of its one match; nothing on a server among friends.</summary>
    public DedicatedServerConfiguration? DedicatedServerConfiguration { get; set; }

    /// <summary>Whether somebody keeps account of the match.</summary>
    public bool IsAuthenticatedMatch => DesiredConnectionMode.HasFlag(ConnectionMode.Multiplay) && AuthenticatedMatchId != 0;

    public static bool DoesMatchmakingConfigUseAuthentication(int mode) => mode == (int)MatchmakingMode.RooftopJoinSixPlayerVorazAreVudeGame;

    /// <summary>With the settings of the game's own content.</summary>
    public static MultiplayerContext FromContent()
    {
        var settings = Runtime.Current.Content.Load<HcNetDriverConfiguration>("data/network/settings").Now();
        var context = new MultiplayerContext(settings, settings, null, null);
        DebugMembers.Current.Add(context);
        return context;
    }

    /// <summary>For the menu of developers, like the next one.</summary>
    [CMDToggle("Bad line in the next match", groupPath: "Network")]
    public bool HasBadLine
    {
        get => ClientDriverConfiguration.UseSimulator;
        set => EnableClientNetSim(value);
    }

    [CMDToggle("Diagnostics in the next match", groupPath: "Network")]
    public bool HasDiagnostics
    {
        get => ShowClientDiagnosticsUI;
        set => EnableClientDiagnosticsUI(value);
    }

    public void ClearAuthenticationData()
    {
        ClientAuthenticationToken = default;
        ClientMatchmakingTicketId = null;
        AuthenticatedMatchId = 0;
        ClientFunnelId = 0;
    }

    [CMDCommand("Whether the client's line is worse in the next match")]
    public void EnableClientNetSim(bool enabled) => EnableNetSim(ClientDriverConfiguration, "Client", enabled);

    [CMDCommand("How bad it is")]
    public void SetClientNetSimSettings(int delayMs, int jitterMs, int dropPercent) =>
        SetNetSimSettings(ClientDriverConfiguration, "Client", delayMs, jitterMs, dropPercent);

    [CMDCommand("How far the client computes ahead of the server at least")]
    public void SetClientMinimumTicksAhead(int minimumTicksAhead)
    {
        if (minimumTicksAhead is < 1 or > MostTicksAhead)
        {
            EngineLog.Warning("minimumTicksAhead must be in the range: 1 - 16");
            return;
        }

        ClientDriverConfiguration.ClientMinimumTicksAhead = minimumTicksAhead;
        EngineLog.Info($"Client minimum ticks ahead now set to {minimumTicksAhead}");
    }

    [CMDCommand("Whether the server's line is worse in the next match")]
    public void EnableServerNetSim(bool enabled) => EnableNetSim(ServerDriverConfiguration, "Server", enabled);

    [CMDCommand("How bad it is")]
    public void SetServerNetSimSettings(int delayMs, int jitterMs, int dropPercent) =>
        SetNetSimSettings(ServerDriverConfiguration, "Server", delayMs, jitterMs, dropPercent);

    [CMDCommand("Whether the next match shows how the client's connection does")]
    public void EnableClientDiagnosticsUI(bool enabled)
    {
        ShowClientDiagnosticsUI = enabled;
        EngineLog.Info($"Will {(enabled ? "show" : "NOT show")} client diagnostics UI in next network session.");
    }

    [CMDCommand("Whether the next match shows how the server's connections do")]
    public void EnableServerDiagnosticsUI(bool enabled)
    {
        ShowServerDiagnosticsUI = enabled;
        EngineLog.Info($"Will {(enabled ? "show" : "NOT show")} server diagnostics UI in next network session.");
    }

    public void Dispose() => DebugMembers.Current.Remove(this);

    private static void EnableNetSim(MultiplayerDriverConfig configuration, string side, bool enabled)
    {
        configuration.UseSimulator = enabled;
        EngineLog.Info($"{side} network simulation will be {(enabled ? "ACTIVATED" : "DEACTIVATED")} in the next play session!");
    }

    private static void SetNetSimSettings(MultiplayerDriverConfig configuration, string side, int delayMs, int jitterMs, int dropPercent)
    {
        if (delayMs is < 0 or > SlowestLineMs || jitterMs is < 0 or > SlowestLineMs || dropPercent is < 0 or > 100)
        {
            EngineLog.Warning($"delayMs and jitterMs must be in the range: 0 - {SlowestLineMs}, dropPercent in the range: 0 - 100");
            return;
        }

        configuration.SimulatorPacketDelayMs = delayMs;
        EngineLog.Info($"{side} packet delay now set to {delayMs}ms");
        configuration.SimulatorPacketJitterMs = jitterMs;
        EngineLog.Info($"{side} packet jitter now set to {jitterMs}ms");
        configuration.SimulatorPacketDropPercentage = dropPercent;
        EngineLog.Info($"{side} packet drop chance percentage now set to {dropPercent}%");
    }
}
