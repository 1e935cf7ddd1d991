namespace Zell.Engine.Transport;

/// <summary>
/// Writes numbers of which most are 0 or small, and learns from each what to expect of the next: what is expected costs a
/// fraction of a bit. A copy writes on in the same memory, so that a record can be tried and dropped.
/// </summary>
/// <remarks>
/// Arithmetic coding: all that is written is one long fraction between 0 and 1. Each bit narrows the range in which the fraction
/// lies, an expected bit less than an unexpected one, and digits that are certain go out.
/// </remarks>
public ref struct AdaptiveWriter(Span<byte> memory)
{
    internal const uint CertainDigit = 1 << 24;
    internal const uint NarrowestRange = 1 << 16;
    internal const int TailChunk = 8;

    private readonly Span<byte> memory = memory;
    private AdaptiveModel model = new();
    private uint low;
    private uint range = uint.MaxValue;
    private int written;

    /// <summary>The most bytes that <see cref="Finish"/> would return now.</summary>
    public readonly int Length => written + sizeof(uint);

    /// <summary>Whether all that was written has found room.</summary>
    public readonly bool Fits => Length <= memory.Length;

    public void Write(int number)
    {
        WriteBit(ref model.Zero, number == 0);
        model.Remember(number == 0);
        if (number == 0)
        {
            return;
        }

        var (length, tail) = AdaptiveModel.Split(number);
        var prefix = 1;
        for (var shift = AdaptiveModel.LengthBits - 1; shift >= 0; shift--)
        {
            var bit = (length >> shift) & 1;
            WriteBit(ref model.Length(prefix), bit == 1);
            prefix = (prefix << 1) | bit;
        }

        for (; length > 0; length -= TailChunk)
        {
            var bits = Math.Min(length, TailChunk);
            Narrow((range >> bits) * (tail & ((1u << bits) - 1)), range >> bits);
            tail >>= bits;
        }
    }

    /// <summary>Writes as many digits as are needed to tell the fraction from all others, and returns all bytes.</summary>
    public readonly ReadOnlySpan<byte> Finish()
    {
        var end = written;
        for (var digits = 0; ; digits++)
        {
            // The reader takes what is missing for zeros.
            var open = (ulong)uint.MaxValue >> (8 * digits);
            var fraction = (low + open) & ~open;
            if (fraction <= uint.MaxValue && fraction - low < range)
            {
                for (; digits > 0; digits--, fraction <<= 8)
                {
                    memory[end++] = (byte)(fraction >> 24);
                }

                return memory[..end];
            }
        }
    }

    private void WriteBit(ref BitChance chance, bool bit)
    {
        var bound = (range >> BitChance.Precision) * chance.Value;
        chance.Learn(bit);
        if (bit)
        {
            Narrow(0, bound);
        }
        else
        {
            Narrow(bound, range - bound);
        }
    }

    private void Narrow(uint start, uint size)
    {
        low += start;
        range = size;
        while (true)
        {
            if ((low ^ (low + range)) >= CertainDigit)
            {
                if (range >= NarrowestRange)
                {
                    return;
                }

                // The range lies about a border between two digits: give up the part behind it.
                range = (0 - low) & (NarrowestRange - 1);
            }

            if (written < memory.Length)
            {
                memory[written] = (byte)(low >> 24);
            }

            written++;
            low <<= 8;
            range <<= 8;
        }
    }
}
