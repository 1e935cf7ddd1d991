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

    /// <summary>
    /// How many of a thousand numbers have which length, in the snapshots of a whole match: after two zeros, after a zero and another
    /// number, the other way round, and after none. Messages are short, so much of what they save lies in a good first guess.
    /// </summary>
    private static readonly LengthChances[] Usual =
    [
        LengthChances.Expecting([4, 70, 8, 2, 1, 2, 3, 3, 4, 4, 3, 3, 4, 3, 5, 881]),
        LengthChances.Expecting([14, 81, 46, 37, 14, 18, 32, 25, 23, 30, 27, 24, 22, 18, 18, 571]),
        LengthChances.Expecting([21, 80, 89, 38, 5, 6, 8, 8, 9, 7, 12, 9, 10, 9, 12, 677]),
        LengthChances.Expecting([21, 44, 41, 60, 42, 48, 58, 53, 55, 57, 61, 63, 49, 37, 57, 254]),
    ];

    private Chances chances;
    private int latest;

    public AdaptiveModel()
    {
        for (var context = 0; context < Contexts; context++)
        {
            chances[context] = Usual[context];
        }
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
