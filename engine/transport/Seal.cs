using System.Security.Cryptography;

namespace Zell.Engine.Transport;

/// <summary>
/// Proves that a message comes from the other end of a connection. The two ends share a secret, which the caller sends with the call
/// that opens it: whoever only knows their addresses can neither play another's part nor speak for the server.
/// </summary>
internal static class Seal
{
    internal const int KeySize = 16;

    /// <summary>What a seal adds to a message.</summary>
    internal const int Size = 4;

    /// <summary>Writes a message and its seal; the target is as long as both.</summary>
    internal static void Put(ReadOnlySpan<byte> key, ReadOnlySpan<byte> message, Span<byte> target)
    {
        message.CopyTo(target);
        Write(key, message, target[message.Length..]);
    }

    /// <summary>Takes the seal off a message. False when it isn't the one that belongs there.</summary>
    internal static bool TryOpen(ReadOnlySpan<byte> key, ReadOnlySpan<byte> received, out ReadOnlySpan<byte> message)
    {
        message = received[..Math.Max(0, received.Length - Size)];
        Span<byte> expected = stackalloc byte[Size];
        Write(key, message, expected);
        return CryptographicOperations.FixedTimeEquals(expected, received[message.Length..]);
    }

    private static void Write(ReadOnlySpan<byte> key, ReadOnlySpan<byte> message, Span<byte> seal)
    {
        Span<byte> hash = stackalloc byte[HMACSHA256.HashSizeInBytes];
        HMACSHA256.HashData(key, message, hash);
        hash[..Size].CopyTo(seal);
    }
}
