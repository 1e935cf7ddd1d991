using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;

namespace Zell.Engine.Transport;

/// <summary>Decides who of all that call may connect.</summary>
internal sealed class Doorkeeper
{
    internal const int CookieSize = 16;

    private const int MaxCallsPerSecond = 8;

    private readonly byte[] secret = RandomNumberGenerator.GetBytes(32);
    private readonly Dictionary<IPAddress, int> callsOfThisSecond = [];
    private float second;

    internal void Update(float milliseconds)
    {
        second += milliseconds;
        if (second >= 1000)
        {
            second = 0;
            callsOfThisSecond.Clear();
        }
    }

    /// <summary>
    /// Writes the number that a caller must repeat, and that only the owner of the address gets to see. Nothing is kept of a
    /// caller until then, so calls under false addresses cost neither memory nor places.
    /// </summary>
    internal void WriteCookie(IPEndPoint caller, Span<byte> cookie)
    {
        Span<byte> address = stackalloc byte[20];
        caller.Address.TryWriteBytes(address, out var length);
        BinaryPrimitives.WriteInt32LittleEndian(address[length..], caller.Port);
        Span<byte> hash = stackalloc byte[HMACSHA256.HashSizeInBytes];
        HMACSHA256.HashData(secret, address[..(length + 4)], hash);
        hash[..CookieSize].CopyTo(cookie);
    }

    /// <summary>Counts a call and tells whether its address has not made too many.</summary>
    internal bool MayCall(IPAddress address)
    {
        var household = Household.Of(address);
        callsOfThisSecond.TryGetValue(household, out var calls);
        callsOfThisSecond[household] = calls + 1;
        return calls < MaxCallsPerSecond;
    }
}
