using System.Net;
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
    private const int ModeWithAuthentication = 8;
    private const int MostTicksAhead = 16;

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

    /// <summary>Where a client finds its server.</summary>
    public IPEndPoint DesiredClientEndPoint { get; set; } = new(IPAddress.Loopback, 0);

    /// <summary>Where a server listens.</summary>
    public IPEndPoint DesiredServerEndPoint { get; set; } = new(IPAddress.Any, 0);

    /// <summary>Proves to the server who the local player is. A secret.</summary>
    public Hash128 ClientAuthenticationToken { get; set; }

    public long ClientFunnelId { get; set; }

    public string? ClientMatchmakingTicketId { get; set; }

    /// <summary>0 for a match that nobody keeps account of.</summary>
    public long AuthenticatedMatchId { get; set; }

    public MultiplayerDriverConfig ClientDriverConfiguration { get; } = new(clientDriverConfiguration);

    public MultiplayerDriverConfig ServerDriverConfiguration { get; } = new(serverDriverConfiguration);

    public HcNetClientDiagnosticsStateFactory? ClientDiagnosticsStateFactory => clientDiagnosticsFactory;

    public bool ShowClientDiagnosticsUI { get; private set; }

    public HcNetServerDiagnosticsStateFactory? ServerDiagnosticsStateFactory => serverDiagnosticsFactory;

    public bool ShowServerDiagnosticsUI { get; private set; }

    /// <summary>What a server was told of its one match; nothing on a server among friends.</summary>
    public DedicatedServerConfiguration? DedicatedServerConfiguration { get; set; }

    /// <summary>Whether somebody keeps account of the match.</summary>
    public bool IsAuthenticatedMatch => DesiredConnectionMode.HasFlag(ConnectionMode.Multiplay) && AuthenticatedMatchId != 0;

    public static bool DoesMatchmakingConfigUseAuthentication(int mode) => mode == ModeWithAuthentication;

    /// <summary>With the settings of the game's own content.</summary>
    public static MultiplayerContext FromContent()
    {
        var settings = Runtime.Current.Content.Load<HcNetDriverConfiguration>("data/network/settings").Now();
        return new MultiplayerContext(settings, settings, null, null);
    }

    public void ClearAuthenticationData()
    {
        ClientAuthenticationToken = default;
        ClientMatchmakingTicketId = null;
        AuthenticatedMatchId = 0;
        ClientFunnelId = 0;
    }

    public void EnableClientNetSim(bool enabled) => EnableNetSim(ClientDriverConfiguration, "Client", enabled);

    public void SetClientNetSimSettings(int delayMs, int jitterMs, int dropPercent) =>
        SetNetSimSettings(ClientDriverConfiguration, "Client", delayMs, jitterMs, dropPercent);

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

    public void EnableServerNetSim(bool enabled) => EnableNetSim(ServerDriverConfiguration, "Server", enabled);

    public void SetServerNetSimSettings(int delayMs, int jitterMs, int dropPercent) =>
        SetNetSimSettings(ServerDriverConfiguration, "Server", delayMs, jitterMs, dropPercent);

    public void EnableClientDiagnosticsUI(bool enabled)
    {
        ShowClientDiagnosticsUI = enabled;
        EngineLog.Info($"Will {(enabled ? "show" : "NOT show")} client diagnostics UI in next network session.");
    }

    public void EnableServerDiagnosticsUI(bool enabled)
    {
        ShowServerDiagnosticsUI = enabled;
        EngineLog.Info($"Will {(enabled ? "show" : "NOT show")} server diagnostics UI in next network session.");
    }

    public void Dispose()
    {
    }

    private static void EnableNetSim(MultiplayerDriverConfig configuration, string side, bool enabled)
    {
        configuration.UseSimulator = enabled;
        EngineLog.Info($"{side} network simulation will be {(enabled ? "ACTIVATED" : "DEACTIVATED")} in the next play session!");
    }

    private static void SetNetSimSettings(MultiplayerDriverConfig configuration, string side, int delayMs, int jitterMs, int dropPercent)
    {
        configuration.SimulatorPacketDelayMs = delayMs;
        EngineLog.Info($"{side} packet delay now set to {delayMs}ms");
        configuration.SimulatorPacketJitterMs = jitterMs;
        EngineLog.Info($"{side} packet jitter now set to {jitterMs}ms");
        configuration.SimulatorPacketDropPercentage = dropPercent;
        EngineLog.Info($"{side} packet drop chance percentage now set to {dropPercent}%");
    }
}
