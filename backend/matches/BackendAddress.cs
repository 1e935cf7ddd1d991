using System.Net;
using System.Net.Sockets;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Where players and the servers of matches find this machine.</summary>
internal sealed class BackendAddress
{
    private readonly IPAddress? fixedAddress;
    private Uri own = new("http://127.0.0.1");

    public BackendAddress(IConfiguration configuration)
    {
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
        var known = addresses.Select(address => new Uri(address)).ToList();
        own = known.Find(address => address.Scheme == "http") ?? known[0];
    }

    /// <summary>Of matches on this machine, for a player who reached the backend at the given address. Clients read IPv4 only.</summary>
    public string ForPlayer(IPAddress? reachedAt) => (fixedAddress, reachedAt) switch
    {
        ({ } address, _) => address.ToString(),
        (_, { IsIPv4MappedToIPv6: true }) => reachedAt.MapToIPv4().ToString(),
        (_, { AddressFamily: AddressFamily.InterNetwork }) => reachedAt.ToString(),
        _ => "127.0.0.1",
    };

    /// <summary>Where the server of a match reports.</summary>
    public string ForServer(long match)
    {
        var host = fixedAddress?.ToString() ?? (own.Host is "0.0.0.0" or "[::]" ? "127.0.0.1" : own.Host);
        return $"{own.Scheme}://{host}:{own.Port}/servers/{match}";
    }
}
