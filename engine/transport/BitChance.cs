namespace Zell.Engine.Transport;

/// <summary>How likely a bit is set, learned from those seen: quickly at first, then ever more slowly.</summary>
internal struct BitChance
{
    internal const int Precision = 12;

    private const int CountBits = 4;
    private const int MostCounted = (1 << CountBits) - 1;
    private const int Least = 1 << 3;

    // The chance in the upper twelve bits, how many bits were seen in the lower four.
    private ushort state;

    internal static BitChance Even => new() { state = 1 << (Precision - 1 + CountBits) };

    /// <summary>The chance as a share of 4096. It is never 0 nor 4096.</summary>
    internal readonly uint Value => (uint)state >> CountBits;

    /// <summary>By how many bits to shift the surprise, by how many were seen.</summary>
    private static ReadOnlySpan<byte> Slowness => [1, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 4, 4, 4, 4, 5];

    internal void Learn(bool bit)
    {
        var count = state & MostCounted;
        var value = (int)Value;
        value += ((bit ? 1 << Precision : 0) - value) >> Slowness[count];
        value = Math.Clamp(value, Least, (1 << Precision) - Least);
        state = (ushort)((value << CountBits) | Math.Min(count + 1, MostCounted));
    }
}
