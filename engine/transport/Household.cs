using System.Net;
using System.Net.Sockets;

namespace Zell.Engine.Transport;

/// <summary>Whoever shares a line counts as one: its addresses are free to choose.</summary>
public static class Household
{
    /// <summary>With IPv6 a line has up to 2^72 addresses, which begin alike.</summary>
    private const int SharedBytes = 7;

    public static IPAddress Of(IPAddress? address)
    {
        address ??= IPAddress.None;
        if (address.IsIPv4MappedToIPv6)
        {
            return address.MapToIPv4();
        }

        if (address.AddressFamily != AddressFamily.InterNetworkV6)
        {
            return address;
        }

        var bytes = address.GetAddressBytes();
        Array.Clear(bytes, SharedBytes, bytes.Length - SharedBytes);
        return new IPAddress(bytes);
    }
}
