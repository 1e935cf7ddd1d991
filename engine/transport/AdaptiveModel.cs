using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Transport;

/// <summary>
/// What writer and reader have learned of the numbers so far. A number begins with its length in bits, which is foretold by whether
/// the two before it were 0; its bits follow.
/// </summary>
internal struct AdaptiveModel
{
    /// <summary>The bits that tell a length without a symbol of its own.</summary>
    internal const int LengthBits = 5;

    private const int Contexts = 4;

    private Chances chances;
    private int latest;

    public AdaptiveModel()
    {
        // After two zeros, one and none.
        chances[0b00] = LengthChances.Expecting(zeros: 7);
        chances[0b01] = chances[0b10] = LengthChances.Expecting(zeros: 4);
        chances[0b11] = LengthChances.Expecting(zeros: 2);
    }

    /// <summary>What to expect of the next number.</summary>
    [UnscopedRef]
    internal ref LengthChances Next => ref chances[latest];

    /// <summary>Learns the symbol of a number.</summary>
    internal void Learn(int symbol)
    {
        chances[latest].Learn(symbol);
        latest = ((latest << 1) | (symbol == LengthChances.Zero ? 0 : 1)) & (Contexts - 1);
    }

    /// <summary>The length of a number that is not 0, and the number without its highest bit, which is always 1.</summary>
    internal static (int Length, uint Tail) Split(int number)
    {
        var folded = PackedNumbers.Fold(number);
        var length = 31 - BitOperations.LeadingZeroCount(folded);
        return (length, folded ^ (1u << length));
    }

    internal static int Join(int length, uint tail) => PackedNumbers.Unfold(tail | (1u << length));

    [InlineArray(Contexts)]
    private struct Chances
    {
        private LengthChances first;
    }
}
