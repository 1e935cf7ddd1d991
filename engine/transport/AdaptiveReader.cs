namespace Zell.Engine.Transport;

/// <summary>Reads what an <see cref="AdaptiveWriter"/> wrote.</summary>
public ref struct AdaptiveReader : IAdaptiveCoder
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

    public bool ReadMark(Topic topic) => Read(topic) != 0;

    public int Read(Topic topic)
    {
        var length = ReadSymbol(topic);
        if (length == LengthChances.Zero)
        {
            return 0;
        }

        if (length == LengthChances.Longer)
        {
            length = (int)ReadBits(AdaptiveModel.LengthBits);
        }

        var tail = 0u;
        for (var done = 0; done < length; done += AdaptiveWriter.TailChunk)
        {
            tail |= ReadBits(Math.Min(length - done, AdaptiveWriter.TailChunk)) << done;
        }

        return AdaptiveModel.Join(length, tail);
    }

    public int Code(Topic topic, int expected, int number) => unchecked(expected - Read(topic));

    private int ReadSymbol(Topic topic)
    {
        ref var chances = ref model.Next(topic);
        var part = range >> LengthChances.Precision;
        var symbol = chances.Find(Math.Min((fraction - low) / part, (1u << LengthChances.Precision) - 1));
        var start = part * chances.Start(symbol);
        var end = symbol == LengthChances.Zero ? range : part * chances.Start(symbol + 1);
        model.Learn(topic, symbol);
        Narrow(start, end - start);
        return symbol;
    }

    private uint ReadBits(int count)
    {
        var part = range >> count;
        var value = Math.Min((fraction - low) / part, (1u << count) - 1);
        Narrow(part * value, part);
        return value;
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
