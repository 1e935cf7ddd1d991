namespace Zell.Engine.Transport;

/// <summary>How packed numbers are laid out: one bit says whether the number is 0; else three bits choose its width.</summary>
internal static class PackedNumbers
{
    internal const int WidthBits = 3;

    /// <summary>The widths to choose from, in bits.</summary>
    internal static ReadOnlySpan<byte> Widths => [2, 4, 6, 8, 11, 15, 20, 32];

    /// <summary>The narrowest choice for a number of so many bits.</summary>
    internal static ReadOnlySpan<byte> Choices =>
        [0, 0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 4, 5, 5, 5, 5, 6, 6, 6, 6, 6, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7];

    /// <summary>Numbers near 0 become small, whatever their sign: 0, -1, 1, -2 are 0, 1, 2, 3.</summary>
    internal static uint Fold(int value) => (uint)((value << 1) ^ (value >> 31));

    internal static int Unfold(uint value) => (int)(value >> 1) ^ -(int)(value & 1);
}
