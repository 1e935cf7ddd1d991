using System.Numerics;
using System.Text.Unicode;

namespace Zell.Engine.Transport;

/// <summary>
/// Writes packed numbers and whole bytes into memory it is given. A copy writes on in the same memory from where the
/// original stands, so that a record can be tried and dropped, or a count written once it is known.
/// </summary>
public ref struct BitWriter(Span<byte> memory)
{
    internal const int MaxTextSize = 62;

    private readonly Span<byte> memory = memory;
    private ulong pending;
    private int pendingBits;
    private int written;

    /// <summary>The bytes begun so far.</summary>
    public readonly int Length => written + ((pendingBits + 7) >> 3);

    /// <summary>How many writes found no room. Each of them wrote nothing.</summary>
    public int FailedWrites { get; private set; }

    public bool WritePackedUInt(uint value)
    {
        if (value == 0)
        {
            return Write(0, 1);
        }

        var choice = PackedNumbers.Choices[32 - BitOperations.LeadingZeroCount(value)];
        var head = 1u | ((uint)choice << 1);
        return Write(head | ((ulong)value << (1 + PackedNumbers.WidthBits)), 1 + PackedNumbers.WidthBits + PackedNumbers.Widths[choice]);
    }

    /// <summary>Writes a number that is short when it lies near 0.</summary>
    public bool WritePackedInt(int value) => WritePackedUInt(PackedNumbers.Fold(value));

    /// <summary>Writes a number that is short when it lies near the baseline.</summary>
    public bool WritePackedIntDelta(int value, int baseline) => WritePackedInt(unchecked(baseline - value));

    /// <inheritdoc cref="WritePackedIntDelta"/>
    public bool WritePackedUIntDelta(uint value, uint baseline) => WritePackedInt(unchecked((int)(baseline - value)));

    /// <summary>Writes a byte, as all whole numbers, from the next byte border on.</summary>
    public bool WriteByte(byte value) => WriteWhole(value, 1);

    public bool WriteUShort(ushort value) => WriteWhole(value, 2);

    public bool WriteUInt(uint value) => WriteWhole(value, 4);

    public bool WriteULong(ulong value) => HasRoomFor(8) && WriteWhole((uint)value, 4) && WriteWhole((uint)(value >> 32), 4);

    public bool WriteBytes(scoped ReadOnlySpan<byte> bytes)
    {
        if (!HasRoomFor(bytes.Length))
        {
            return false;
        }

        Align();
        bytes.CopyTo(memory[written..]);
        written += bytes.Length;
        return true;
    }

    /// <summary>Writes a short text: what is over 62 bytes of UTF-8 is cut off.</summary>
    public bool WriteText(string text)
    {
        Span<byte> bytes = stackalloc byte[MaxTextSize];
        Utf8.FromUtf16(text, bytes, out _, out var length);
        return HasRoomFor(sizeof(ushort) + length) && WriteUShort((ushort)length) && WriteBytes(bytes[..length]);
    }

    /// <summary>Completes the last byte and returns everything written. Writing may go on afterwards.</summary>
    public ReadOnlySpan<byte> Finish()
    {
        Align();
        return memory[..written];
    }

    private void Align() => Write(0, -pendingBits & 7);

    private bool WriteWhole(uint value, int bytes)
    {
        if (!HasRoomFor(bytes))
        {
            return false;
        }

        Align();
        return Write(value, bytes * 8);
    }

    private bool HasRoomFor(int bytes)
    {
        if (Length + bytes <= memory.Length)
        {
            return true;
        }

        FailedWrites++;
        return false;
    }

    private bool Write(ulong value, int bits)
    {
        if ((written * 8L) + pendingBits + bits > memory.Length * 8L)
        {
            FailedWrites++;
            return false;
        }

        pending |= value << pendingBits;
        pendingBits += bits;
        while (pendingBits >= 8)
        {
            memory[written++] = (byte)pending;
            pending >>= 8;
            pendingBits -= 8;
        }

        return true;
    }
}
