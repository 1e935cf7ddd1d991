using System.Buffers.Binary;
using System.Numerics;
using System.Security.Cryptography;

namespace Zell.Engine.Transport;

/// <summary>
/// Proves that a datagram comes from the other end of a connection. The two ends share a secret, which the caller sends with the call
/// that opens it: whoever only knows their addresses can neither play another's part nor speak for the server.
/// </summary>
/// <remarks>SipHash-2-4, of which half is sent: made for short messages, of which a server seals hundreds a second.</remarks>
internal static class Seal
{
    internal const int KeySize = 16;

    /// <summary>What a seal adds to a datagram: its last bytes.</summary>
    internal const int Size = 4;

    /// <summary>Seals a datagram, which has room for that at its end.</summary>
    internal static void Put(ReadOnlySpan<byte> key, Span<byte> datagram)
    {
        var content = datagram[..^Size];
        BinaryPrimitives.WriteUInt32LittleEndian(datagram[content.Length..], (uint)Hash(key, content));
    }

    /// <summary>Whether the seal of a datagram is the one that belongs there.</summary>
    internal static bool IsGood(ReadOnlySpan<byte> key, ReadOnlySpan<byte> datagram)
    {
        Span<byte> expected = stackalloc byte[Size];
        BinaryPrimitives.WriteUInt32LittleEndian(expected, (uint)Hash(key, datagram[..^Size]));
        return CryptographicOperations.FixedTimeEquals(expected, datagram[^Size..]);
    }

    internal static ulong Hash(ReadOnlySpan<byte> key, ReadOnlySpan<byte> message)
    {
        var (k0, k1) = (BinaryPrimitives.ReadUInt64LittleEndian(key), BinaryPrimitives.ReadUInt64LittleEndian(key[8..]));
        var state = new State(
            k0 ^ 0x736f6d6570736575, k1 ^ 0x646f72616e646f6d, k0 ^ 0x6c7967656e657261, k1 ^ 0x7465646279746573);
        var rest = message;
        for (; rest.Length >= sizeof(ulong); rest = rest[sizeof(ulong)..])
        {
            state.Take(BinaryPrimitives.ReadUInt64LittleEndian(rest));
        }

        // The last word ends with the length.
        Span<byte> last = stackalloc byte[sizeof(ulong)];
        last.Clear();
        rest.CopyTo(last);
        last[^1] = (byte)message.Length;
        state.Take(BinaryPrimitives.ReadUInt64LittleEndian(last));
        return state.Finish();
    }

    private struct State(ulong a, ulong b, ulong c, ulong d)
    {
        internal void Take(ulong word)
        {
            d ^= word;
            Mix();
            Mix();
            a ^= word;
        }

        internal ulong Finish()
        {
            c ^= 0xff;
            Mix();
            Mix();
            Mix();
            Mix();
            return a ^ b ^ c ^ d;
        }

        private void Mix()
        {
            a += b;
            b = BitOperations.RotateLeft(b, 13) ^ a;
            a = BitOperations.RotateLeft(a, 32);
            c += d;
            d = BitOperations.RotateLeft(d, 16) ^ c;
            a += d;
            d = BitOperations.RotateLeft(d, 21) ^ a;
            c += b;
            b = BitOperations.RotateLeft(b, 17) ^ c;
            c = BitOperations.RotateLeft(c, 32);
        }
    }
}
