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

    private const int Topics = (int)Topic.Remainders + 1;
    private const int ContextsPerTopic = 4;

    /// <summary>
    /// How many of a thousand numbers have which length, in the snapshots of a whole match: for each topic after two zeros, after a zero
    /// and another number, the other way round, and after none. Messages are short, so much of what they save lies in a good first guess.
    /// </summary>
    private static readonly LengthChances[] Usual =
    [
        // Neighbours
        LengthChances.Expecting([95, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 904]),
        LengthChances.Expecting([302, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 697]),
        LengthChances.Expecting([229, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 770]),
        LengthChances.Expecting([407, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 592]),

        // Numbers
        LengthChances.Expecting([284, 65, 75, 4, 0, 17, 88, 10, 0, 0, 0, 0, 0, 0, 0, 451]),
        LengthChances.Expecting([622, 105, 43, 17, 10, 12, 4, 0, 0, 0, 0, 0, 0, 0, 0, 185]),
        LengthChances.Expecting([490, 99, 83, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 319]),
        LengthChances.Expecting([594, 217, 115, 10, 2, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 55]),

        // Baselines
        LengthChances.Expecting([231, 0, 0, 16, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 749]),
        LengthChances.Expecting([38, 0, 434, 444, 11, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 71]),
        LengthChances.Expecting([60, 0, 0, 83, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 855]),
        LengthChances.Expecting([80, 0, 27, 617, 26, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 248]),

        // Kinds
        LengthChances.Expecting([0, 0, 168, 831, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]),
        LengthChances.Expecting([0, 0, 575, 424, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]),
        LengthChances.Expecting([223, 25, 27, 12, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 711]),
        LengthChances.Expecting([0, 0, 912, 87, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]),

        // Records
        LengthChances.Expecting([7, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 992]),
        LengthChances.Expecting([75, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 924]),
        LengthChances.Expecting([69, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 930]),
        LengthChances.Expecting([282, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 717]),

        // BusyRecords
        LengthChances.Expecting([987, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 12]),
        LengthChances.Expecting([988, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 11]),
        LengthChances.Expecting([942, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 57]),
        LengthChances.Expecting([991, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 8]),

        // States
        LengthChances.Expecting([2, 0, 0, 2, 0, 0, 0, 1, 1, 1, 3, 2, 0, 0, 0, 982]),
        LengthChances.Expecting([14, 10, 4, 8, 3, 3, 45, 12, 19, 24, 41, 47, 5, 1, 0, 754]),
        LengthChances.Expecting([6, 7, 6, 13, 0, 1, 1, 4, 6, 10, 24, 14, 0, 11, 32, 858]),
        LengthChances.Expecting([6, 7, 22, 1, 4, 2, 40, 10, 14, 40, 26, 30, 0, 86, 2, 703]),

        // BusyStates
        LengthChances.Expecting([8, 11, 11, 9, 11, 15, 29, 32, 31, 56, 31, 16, 30, 4, 4, 693]),
        LengthChances.Expecting([16, 26, 24, 18, 20, 28, 48, 70, 70, 97, 62, 29, 69, 41, 11, 364]),
        LengthChances.Expecting([10, 21, 20, 13, 17, 23, 43, 48, 53, 102, 101, 25, 13, 8, 2, 492]),
        LengthChances.Expecting([57, 19, 17, 21, 18, 16, 27, 37, 40, 90, 90, 24, 18, 38, 65, 415]),

        // Speeds
        LengthChances.Expecting([12, 18, 11, 4, 3, 4, 4, 4, 4, 5, 5, 4, 3, 3, 3, 905]),
        LengthChances.Expecting([41, 61, 42, 25, 22, 23, 27, 28, 36, 38, 37, 33, 24, 52, 26, 477]),
        LengthChances.Expecting([32, 45, 26, 11, 10, 8, 8, 9, 9, 11, 11, 11, 10, 6, 3, 784]),
        LengthChances.Expecting([31, 44, 34, 25, 23, 25, 30, 39, 44, 53, 56, 53, 44, 58, 46, 385]),

        // BusySpeeds
        LengthChances.Expecting([36, 62, 69, 58, 40, 45, 50, 55, 61, 68, 64, 46, 35, 17, 13, 274]),
        LengthChances.Expecting([39, 70, 80, 58, 59, 65, 89, 74, 74, 74, 71, 68, 43, 21, 13, 93]),
        LengthChances.Expecting([44, 78, 94, 70, 83, 62, 85, 55, 54, 52, 78, 37, 21, 11, 11, 156]),
        LengthChances.Expecting([16, 29, 41, 46, 54, 68, 94, 91, 103, 110, 104, 90, 64, 37, 21, 24]),

        // Poses
        LengthChances.Expecting([25, 31, 10, 5, 4, 4, 4, 3, 3, 1, 1, 1, 0, 0, 2, 897]),
        LengthChances.Expecting([93, 114, 41, 28, 28, 30, 32, 28, 25, 15, 13, 19, 20, 1, 0, 506]),
        LengthChances.Expecting([70, 80, 37, 11, 12, 12, 11, 8, 7, 3, 2, 1, 0, 0, 0, 740]),
        LengthChances.Expecting([72, 83, 45, 34, 40, 46, 59, 57, 52, 37, 21, 14, 10, 7, 25, 390]),

        // BusyPoses
        LengthChances.Expecting([114, 155, 85, 99, 83, 57, 46, 32, 22, 14, 49, 3, 0, 0, 0, 234]),
        LengthChances.Expecting([89, 132, 101, 121, 99, 79, 67, 55, 39, 29, 16, 7, 5, 7, 8, 138]),
        LengthChances.Expecting([103, 143, 83, 120, 90, 67, 58, 45, 33, 19, 18, 5, 1, 0, 0, 207]),
        LengthChances.Expecting([47, 72, 69, 86, 95, 101, 107, 102, 91, 70, 49, 24, 9, 3, 2, 67]),

        // Remainders
        LengthChances.Expecting([36, 38, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 923]),
        LengthChances.Expecting([35, 38, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 923]),
        LengthChances.Expecting([18, 17, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 963]),
        LengthChances.Expecting([121, 118, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 753]),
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
