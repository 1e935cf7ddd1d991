namespace Zell.Engine.Transport;

/// <summary>Reads what an <see cref="AdaptiveWriter"/> wrote.</summary>
public ref struct AdaptiveReader
{
    private readonly ReadOnlySpan<byte> memory;
    private AdaptiveModel model = new();
    private uint low;
    private uint range = uint.MaxValue;
    private uint fraction;
    private int read;

    public AdaptiveReader(ReadOnlySpan<byte> memory)
    {
        this.memory = memory;
        for (var digit = 0; digit < sizeof(uint); digit++)
        {
            ReadDigit();
        }
    }

    /// <summary>
    /// Whether more was read than was written. The end shows a little late, so the last numbers before it may be made up as well.
    /// </summary>
    public readonly bool IsPastEnd => read > memory.Length + sizeof(uint);

    public int Read()
    {
        var isZero = ReadBit(ref model.Zero);
        model.Remember(isZero);
        if (isZero)
        {
            return 0;
        }

        var prefix = 1;
        for (var shift = AdaptiveModel.LengthBits - 1; shift >= 0; shift--)
        {
            prefix = (prefix << 1) | (ReadBit(ref model.Length(prefix)) ? 1 : 0);
        }

        var length = prefix - (1 << AdaptiveModel.LengthBits);
        var tail = 0u;
        for (var done = 0; done < length; done += AdaptiveWriter.TailChunk)
        {
            var bits = Math.Min(length - done, AdaptiveWriter.TailChunk);
            var part = range >> bits;
            var value = Math.Min((fraction - low) / part, (1u << bits) - 1);
            Narrow(part * value, part);
            tail |= value << done;
        }

        return AdaptiveModel.Join(length, tail);
    }

    private bool ReadBit(ref BitChance chance)
    {
        var bound = (range >> BitChance.Precision) * chance.Value;
        var bit = fraction - low < bound;
        chance.Learn(bit);
        if (bit)
        {
            Narrow(0, bound);
        }
        else
        {
            Narrow(bound, range - bound);
        }

        return bit;
    }

    private void Narrow(uint start, uint size)
    {
        low += start;
        range = size;
        while (true)
        {
            if ((low ^ (low + range)) >= AdaptiveWriter.CertainDigit)
            {
                if (range >= AdaptiveWriter.NarrowestRange)
                {
                    return;
                }

                range = (0 - low) & (AdaptiveWriter.NarrowestRange - 1);
            }

            ReadDigit();
            low <<= 8;
            range <<= 8;
        }
    }

    private void ReadDigit()
    {
        fraction = (fraction << 8) | (read < memory.Length ? memory[read] : 0u);
        read++;
    }
}
