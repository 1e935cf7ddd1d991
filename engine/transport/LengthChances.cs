using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Zell.Engine.Transport;

/// <summary>
/// How likely a number has which length, learned from those seen. Each of sixteen symbols has a share of the range; where the shares
/// begin lies side by side, so that all of them move at once.
/// </summary>
internal struct LengthChances
{
    /// <summary>The shares together make up two to the power of this.</summary>
    internal const int Precision = 12;

    /// <summary>The symbol of the number 0, the most frequent one. What rounding leaves over is its own.</summary>
    internal const int Zero = 15;

    internal const int Symbols = Zero + 1;

    /// <summary>The symbol of all lengths that have none of their own.</summary>
    internal const int Longer = 14;

    // The shares are learned in finer steps than those in which they are used.
    private const int FinerBits = 3;
    private const short Least = 2 << FinerBits;
    private const short Most = short.MaxValue + 1 - (Symbols * Least);

    // What is seen moves the shares by a 128th of the way.
    private const int Slowness = 7;

    private Starts starts;

    /// <summary>What to expect when of a thousand numbers so many have each length.</summary>
    internal static LengthChances Expecting(ReadOnlySpan<short> shares)
    {
        var chances = default(LengthChances);
        var start = 0;
        for (var symbol = 0; symbol < Symbols; symbol++)
        {
            chances.starts[symbol] = (short)start;
            start += Least + (shares[symbol] * Most / 1000);
        }

        return chances;
    }

    /// <summary>Where the share of a symbol begins.</summary>
    internal readonly uint Start(int symbol) => (uint)starts[symbol] >> FinerBits;

    /// <summary>The symbol in whose share a place lies.</summary>
    internal readonly int Find(uint place)
    {
        var end = Vector256.Create((short)((place << FinerBits) | ((1 << FinerBits) - 1)));
        var begun = Vector256.LessThanOrEqual(Vector256.LoadUnsafe(in starts[0]), end);
        return BitOperations.PopCount(begun.ExtractMostSignificantBits()) - 1;
    }

    /// <summary>Gives a symbol that was seen more of the range, and the others less, but never nothing.</summary>
    internal void Learn(int symbol)
    {
        var current = Vector256.LoadUnsafe(ref starts[0]);
        var isBehind = Vector256.GreaterThan(Vector256<short>.Indices, Vector256.Create((short)symbol));
        var aim = (Vector256<short>.Indices * Least) + (isBehind & Vector256.Create(Most));
        (current + Vector256.ShiftRightArithmetic(aim - current, Slowness)).StoreUnsafe(ref starts[0]);
    }

    [InlineArray(Symbols)]
    private struct Starts
    {
        private short first;
    }
}
