using System.Net;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Matches;

/// <summary>Says whether the next match is played over a network, and with whom.</summary>
public sealed class MultiplayerContext
{
    /// <summary>What this program is in the match.</summary>
    [Flags]
    public enum ConnectionMode
    {
        None = 0,
        SinglePlayer = 1,
        Client = 2,
        Server = 4,
    }

    public ConnectionMode DesiredConnectionMode { get; set; } = ConnectionMode.SinglePlayer;

    /// <summary>Where a client finds its server.</summary>
    public IPEndPoint DesiredClientEndPoint { get; set; } = new(IPAddress.Loopback, 0);

    /// <summary>Where a server listens.</summary>
    public IPEndPoint DesiredServerEndPoint { get; set; } = new(IPAddress.Any, 0);

    /// <summary>The settings of the network. Without any those of the content hold.</summary>
    public IHcNetDriverConfiguration? DriverConfiguration { get; init; }
}
