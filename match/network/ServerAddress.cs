using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Zell.Clankers.Matches;

/// <summary>Finds a server by what people write: <c>host</c>, <c>host:port</c>, an address, or an address and a port.</summary>
public static class ServerAddress
{
    public const int DefaultPort = 5000;

    /// <summary>Nothing when there is no such host.</summary>
    public static IPEndPoint? Find(string text)
    {
        if (IPEndPoint.TryParse(text, out var endPoint))
        {
            return endPoint.Port == 0 ? new IPEndPoint(endPoint.Address, DefaultPort) : endPoint;
        }

        var colon = text.LastIndexOf(':');
        var port = DefaultPort;
        if (colon >= 0 && !int.TryParse(text.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out port))
        {
            return null;
        }

        var address = Resolve(colon < 0 ? text : text[..colon]);
        return address is null || port is 0 or > IPEndPoint.MaxPort ? null : new IPEndPoint(address, port);
    }

    private static IPAddress? Resolve(string host)
    {
        try
        {
            // Servers listen there.
            return Dns.GetHostAddresses(host, AddressFamily.InterNetwork).FirstOrDefault();
        }
        catch (Exception exception) when (exception is SocketException or ArgumentException)
        {
            return null;
        }
    }
}
