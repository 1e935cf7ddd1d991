using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Workshop;

/// <summary>
/// How much of a pixel beside a step belongs to the other side of the true, slanted edge. The table is asked by how far the step
/// reaches to both sides, and where the edge goes on there: nowhere, down, up, or both. In each place stand the shares of the pixels
/// above and below the step.
/// </summary>
internal sealed class EdgeAreas : TextureRecipe
{
    /// <summary>Where the shader finds a pair of crossing edges: it reads them blended, the upper one by three quarters.</summary>
    private const int Crossings = 5;

    /// <summary>The longest way to one side, in pixels.</summary>
    public int Longest { get; set; } = 32;

    public override TextureData Make()
    {
        var size = Crossings * Longest;
        var pixels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                var (above, below) = AreasOf(x % Longest, y % Longest, HeightOf(x / Longest), HeightOf(y / Longest));
                var at = ((y * size) + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 3]) = (ToByte(above), ToByte(below), 255);
            }
        }

        return new TextureData(size, size, TextureFormat.Rgba8, IsSmooth: false, Repeats: false, pixels);
    }

    /// <summary>Half a pixel up or down at an end where the edge goes on; level where it ends, or goes both ways.</summary>
    private static float HeightOf(int crossing) => crossing switch { 1 => -0.5f, 3 => 0.5f, _ => 0 };

    /// <param name="before">Pixels from here to the left end.</param>
    /// <param name="after">Pixels from here to the right end.</param>
    /// <param name="left">The height of the true edge at the left end; in the middle it meets the step.</param>
    /// <param name="right">Its height at the right end.</param>
    internal static (float Above, float Below) AreasOf(int before, int after, float left, float right)
    {
        const int Slices = 32;
        float length = before + after + 1, above = 0, below = 0;
        for (var slice = 0; slice < Slices; slice++)
        {
            var place = (before + ((slice + 0.5f) / Slices)) / length * 2;
            var height = place < 1 ? left * (1 - place) : right * (place - 1);
            above += MathF.Max(height, 0) / Slices;
            below += MathF.Max(-height, 0) / Slices;
        }

        return (above, below);
    }
}
