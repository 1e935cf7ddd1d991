using System.Buffers.Binary;
using System.Text;

namespace Zell.Engine.Transport;

/// <summary>
/// Reads what a <see cref="BitWriter"/> wrote. A read past the end yields 0 and is counted: whoever reads what a stranger
/// sent looks at <see cref="FailedReads"/> before believing any of it.
/// </summary>
public ref struct BitReader(ReadOnlySpan<byte> memory)
{
    private readonly ReadOnlySpan<byte> memory = memory;
    private long position;

    /// <summary>The bytes begun so far.</summary>
    public readonly int BytesRead => (int)((position + 7) >> 3);

    public readonly int Length => memory.Length;

    /// <summary>Whether no whole byte is left.</summary>
    public readonly bool IsAtEnd => BytesRead >= memory.Length;

    /// <summary>How many reads went past the end. From the first of them on every read does.</summary>
    public int FailedReads { get; private set; }

    public uint ReadPackedUInt() =>
        Read(1) == 0 ? 0 : Read(PackedNumbers.Widths[(int)Read(PackedNumbers.WidthBits)]);

    public int ReadPackedInt() => PackedNumbers.Unfold(ReadPackedUInt());

    public int ReadPackedIntDelta(int baseline) => unchecked(baseline - ReadPackedInt());

    public uint ReadPackedUIntDelta(uint baseline) => unchecked(baseline - (uint)ReadPackedInt());

    public byte ReadByte() => (byte)ReadWhole(1);

    public ushort ReadUShort() => (ushort)ReadWhole(2);

    public uint ReadUInt() => ReadWhole(4);

    public ulong ReadULong()
    {
        var low = ReadWhole(4);
        var high = ReadWhole(4);
        return FailedReads > 0 ? 0 : low | ((ulong)high << 32);
    }

    /// <summary>The next bytes where they lie, or none when there are not so many.</summary>
    public ReadOnlySpan<byte> ReadBytes(int count)
    {
        var start = BytesRead;
        if (count < 0 || count > memory.Length - start)
        {
            Fail();
            return default;
        }

        position = (start + count) * 8L;
        return memory.Slice(start, count);
    }

    /// <summary>A short text, or none when it claims to be longer than one can be.</summary>
    public string ReadText()
    {
        var length = ReadUShort();
        return Encoding.UTF8.GetString(ReadBytes(length <= BitWriter.MaxTextSize ? length : int.MaxValue));
    }

    /// <summary>Everything from the next byte border to the end.</summary>
    public ReadOnlySpan<byte> ReadRest() => ReadBytes(memory.Length - BytesRead);

    private uint ReadWhole(int bytes)
    {
        position = (position + 7) & ~7L;
        return Read(bytes * 8);
    }

    private uint Read(int bits)
    {
        if (position + bits > memory.Length * 8L)
        {
            Fail();
            return 0;
        }

        var value = Next(memory[(int)(position >> 3)..]) >> (int)(position & 7);
        position += bits;
        return (uint)(value & ((1UL << bits) - 1));
    }

    private void Fail()
    {
        FailedReads++;
        position = memory.Length * 8L;
    }

    /// <summary>The next eight bytes, or as many as there are.</summary>
    private static ulong Next(ReadOnlySpan<byte> rest)
    {
        if (rest.Length >= 8)
        {
            return BinaryPrimitives.ReadUInt64LittleEndian(rest);
        }

        var value = 0UL;
        for (var index = rest.Length - 1; index >= 0; index--)
        {
            value = (value << 8) | rest[index];
        }

        return value;
    }
}
