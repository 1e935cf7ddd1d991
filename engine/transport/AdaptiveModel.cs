using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Transport;

/// <summary>
/// What writer and reader have learned of the numbers so far. A number begins with its length in bits, which is foretold by whether
/// the two before it of its topic were 0; its bits follow.
/// </summary>
internal struct AdaptiveModel
{
    /// <summary>The bits that tell a length without a symbol of its own.</summary>
    internal const int LengthBits = 5;

    private const int Topics = 4;
    private const int ContextsPerTopic = 4;

    /// <summary>
    /// How many of a thousand numbers have which length, in the snapshots of a whole match: for each topic after two zeros, after a zero
    /// and another number, the other way round, and after none. Messages are short, so much of what they save lies in a good first guess.
    /// </summary>
    private static readonly LengthChances[] Usual =
    [
        // Marks
        LengthChances.Expecting([130, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 869]),
        LengthChances.Expecting([287, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 712]),
        LengthChances.Expecting([477, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 522]),
        LengthChances.Expecting([393, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 606]),

        // Heads
        LengthChances.Expecting([215, 169, 228, 171, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 213]),
        LengthChances.Expecting([19, 25, 106, 72, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 775]),
        LengthChances.Expecting([224, 26, 43, 9, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 695]),
        LengthChances.Expecting([33, 3, 19, 451, 15, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 475]),

        // States
        LengthChances.Expecting([5, 8, 18, 1, 1, 1, 3, 2, 4, 3, 3, 2, 0, 0, 0, 941]),
        LengthChances.Expecting([19, 12, 22, 7, 7, 15, 30, 32, 34, 32, 33, 16, 9, 10, 3, 712]),
        LengthChances.Expecting([6, 13, 26, 0, 0, 2, 1, 2, 4, 5, 15, 1, 0, 3, 1, 911]),
        LengthChances.Expecting([42, 36, 19, 8, 8, 5, 48, 17, 20, 30, 66, 25, 8, 26, 48, 588]),

        // Motions
        LengthChances.Expecting([18, 59, 17, 13, 11, 13, 14, 16, 8, 6, 9, 3, 2, 1, 1, 803]),
        LengthChances.Expecting([67, 87, 59, 48, 38, 39, 45, 39, 54, 53, 28, 16, 11, 8, 8, 390]),
        LengthChances.Expecting([59, 80, 59, 55, 52, 56, 51, 55, 45, 43, 36, 19, 8, 3, 2, 367]),
        LengthChances.Expecting([35, 54, 60, 62, 65, 78, 90, 87, 91, 89, 71, 52, 33, 17, 11, 96]),
    ];

    private Chances chances;
    private Contexts latest;

    public AdaptiveModel() => ((ReadOnlySpan<LengthChances>)Usual).CopyTo(chances);

    /// <summary>What to expect of the next number of a topic.</summary>
    [UnscopedRef]
    internal ref LengthChances Next(Topic topic) => ref chances[((int)topic * ContextsPerTopic) + latest[(int)topic]];

    /// <summary>Learns the symbol of a number.</summary>
    internal void Learn(Topic topic, int symbol)
    {
        Next(topic).Learn(symbol);
        ref var context = ref latest[(int)topic];
        context = ((context << 1) | (symbol == LengthChances.Zero ? 0 : 1)) & (ContextsPerTopic - 1);
    }

    /// <summary>The length of a number that is not 0, and the number without its highest bit, which is always 1.</summary>
    internal static (int Length, uint Tail) Split(int number)
    {
        var folded = PackedNumbers.Fold(number);
        var length = 31 - BitOperations.LeadingZeroCount(folded);
        return (length, folded ^ (1u << length));
    }

    internal static int Join(int length, uint tail) => PackedNumbers.Unfold(tail | (1u << length));

    [InlineArray(Topics * ContextsPerTopic)]
    private struct Chances
    {
        private LengthChances first;
    }

    [InlineArray(Topics)]
    private struct Contexts
    {
        private int first;
    }
}
