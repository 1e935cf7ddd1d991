using System.Net;
using System.Net.Sockets;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Where players and the servers of matches find this machine.</summary>
internal sealed class BackendAddress
{
    private readonly IPAddress? fixedAddress;
    private readonly bool areServersElsewhere;
    private Uri forServers = new("http://127.0.0.1");

    public BackendAddress(IConfiguration configuration)
    {
        areServersElsewhere = !string.IsNullOrEmpty(configuration["Servers:Command"]);
        if (configuration["Address"] is { Length: > 0 } text)
        {
            fixedAddress = IPAddress.TryParse(text, out var address) && address.AddressFamily == AddressFamily.InterNetwork
                ? address
                : throw new InvalidOperationException($"The setting Address is an IPv4 address, such as 203.0.113.5, not '{text}'.");
        }
    }

    /// <summary>Takes note of where the program answers, once it does.</summary>
    public void Learn(IEnumerable<string> addresses)
    {
        var known = addresses.Select(address => new Uri(address)).Where(address => address.Scheme == "http").ToList();
        forServers = known.Find(address => address.IsLoopback != areServersElsewhere) ?? known.FirstOrDefault()
            ?? throw new InvalidOperationException("The servers of matches report by http: it needs an address too, such as http://127.0.0.1:8081.");
    }

    /// <summary>Of matches on this machine, for a player who reached the backend at the given address. Clients read IPv4 only.</summary>
    public string ForPlayer(IPAddress? reachedAt) => (fixedAddress, reachedAt) switch
    {
        ({ } address, _) => address.ToString(),
        (_, { IsIPv4MappedToIPv6: true }) => reachedAt.MapToIPv4().ToString(),
        (_, { AddressFamily: AddressFamily.InterNetwork }) => reachedAt.ToString(),
        _ => "127.0.0.1",
    };

    /// <summary>Where the server of a match reports. On this machine it doesn't take the way round by the address that others know.</summary>
    public string ForServer(long match)
    {
        var isAny = forServers.Host is "0.0.0.0" or "[::]";
        var host = !isAny ? forServers.Host : areServersElsewhere && fixedAddress is not null ? fixedAddress.ToString() : "127.0.0.1";
        return $"http://{host}:{forServers.Port}/servers/{match}";
    }
}
