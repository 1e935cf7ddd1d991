using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Transport;

/// <summary>
/// What writer and reader have learned of the numbers so far. A number begins with whether it is 0, which the two before it
/// foretell; else how many bits it has follows, and then these.
/// </summary>
internal struct AdaptiveModel
{
    /// <summary>The bits that tell a number's length.</summary>
    internal const int LengthBits = 5;

    private const int ZeroContexts = 4;

    private Chances chances;
    private int latest;

    public AdaptiveModel()
    {
        for (var index = 0; index < ZeroContexts + (1 << LengthBits); index++)
        {
            chances[index] = BitChance.Even;
        }
    }

    /// <summary>The chance that the next number is 0.</summary>
    [UnscopedRef]
    internal ref BitChance Zero => ref chances[latest];

    /// <summary>The chance of the next bit of a length, given those before it, behind a 1.</summary>
    [UnscopedRef]
    internal ref BitChance Length(int prefix) => ref chances[ZeroContexts + prefix];

    internal void Remember(bool isZero) => latest = ((latest << 1) | (isZero ? 0 : 1)) & (ZeroContexts - 1);

    /// <summary>The length of a number that is not 0, and the number without its highest bit, which is always 1.</summary>
    internal static (int Length, uint Tail) Split(int number)
    {
        var folded = PackedNumbers.Fold(number);
        var length = 31 - BitOperations.LeadingZeroCount(folded);
        return (length, folded ^ (1u << length));
    }

    internal static int Join(int length, uint tail) => PackedNumbers.Unfold(tail | (1u << length));

    [InlineArray(ZeroContexts + (1 << LengthBits))]
    private struct Chances
    {
        private BitChance first;
    }
}
