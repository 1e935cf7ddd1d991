using System.Runtime.CompilerServices;

namespace Zell.Engine.Transport;

/// <summary>
/// Writes numbers of which most are 0 or small, and learns from each what to expect of the next: what is expected costs a
/// fraction of a bit. A copy writes on in the same memory, so that a record can be tried and dropped.
/// </summary>
/// <remarks>
/// Arithmetic coding: all that is written is one long fraction between 0 and 1. Each number narrows the range in which the fraction
/// lies, what is expected less than what is not, and digits that are certain go out.
/// </remarks>
public ref struct AdaptiveWriter(Span<byte> memory) : IAdaptiveCoder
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

    // Of all numbers but 0, -1 is the shortest.
    public void WriteMark(Topic topic, bool isSet) => Write(topic, isSet ? -1 : 0);

    /// <summary>Writes a number that is short when it lies near 0.</summary>
    public void Write(Topic topic, int number)
    {
        if (number == 0)
        {
            WriteSymbol(topic, LengthChances.Zero);
            return;
        }

        var (length, tail) = AdaptiveModel.Split(number);
        WriteSymbol(topic, Math.Min(length, LengthChances.Longer));
        if (length >= LengthChances.Longer)
        {
            WriteBits((uint)length, AdaptiveModel.LengthBits);
        }

        for (; length > 0; length -= TailChunk)
        {
            var bits = Math.Min(length, TailChunk);
            WriteBits(tail & ((1u << bits) - 1), bits);
            tail >>= bits;
        }
    }

    public int Code(Topic topic, int expected, int number)
    {
        Write(topic, unchecked(expected - number));
        return number;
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

    private void WriteSymbol(Topic topic, int symbol)
    {
        ref var chances = ref model.Next(topic);
        var part = range >> LengthChances.Precision;
        var start = part * chances.Start(symbol);
        var end = symbol == LengthChances.Zero ? range : part * chances.Start(symbol + 1);
        model.Learn(topic, symbol);
        Narrow(start, end - start);
    }

    /// <summary>Writes a few bits of which nothing is known.</summary>
    private void WriteBits(uint value, int count) => Narrow((range >> count) * value, range >> count);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Narrow(uint start, uint size)
    {
        low += start;
        range = size;
        if ((low ^ (low + range)) < CertainDigit || range < NarrowestRange)
        {
            WriteDigits();
        }
    }

    private void WriteDigits()
    {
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
