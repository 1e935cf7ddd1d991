using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Noise without lumps: each value lies as far as it can from others like it, so that the eye blends it. Several tiles stand side by
/// side, all different.
/// </summary>
internal sealed class BlueNoise : TextureRecipe
{
    private const float Reach = 1.9f;

    public int Size { get; set; } = 64;

    public int Tiles { get; set; } = 8;

    public int Seed { get; set; }

    public override TextureData Make()
    {
        var pixels = new byte[Size * Size * Tiles];
        Parallel.For(0, Tiles, tile =>
        {
            var order = Order(new Random(Seed + tile));
            for (var i = 0; i < order.Length; i++)
            {
                pixels[(i / Size * Size * Tiles) + (tile * Size) + (i % Size)] = (byte)(order[i] * 256 / order.Length);
            }
        });
        return new TextureData(Size * Tiles, Size, TextureFormat.R8, IsSmooth: false, Repeats: true, pixels);
    }

    /// <summary>Fills the tile point by point, each in the widest gap that is left, and numbers them on the way.</summary>
    private int[] Order(Random random)
    {
        var crowd = new float[Size * Size];
        var order = new int[Size * Size];
        Array.Fill(order, -1);

        // A touch of chance, or all tiles would be the same regular pattern.
        for (var i = 0; i < crowd.Length; i++)
        {
            crowd[i] = random.NextSingle() * 0.05f;
        }

        for (var number = 0; number < order.Length; number++)
        {
            var widest = -1;
            for (var i = 0; i < order.Length; i++)
            {
                if (order[i] < 0 && (widest < 0 || crowd[i] < crowd[widest]))
                {
                    widest = i;
                }
            }

            order[widest] = number;
            Crowd(crowd, widest % Size, widest / Size);
        }

        return order;
    }

    private void Crowd(float[] crowd, int x, int y)
    {
        for (var i = 0; i < crowd.Length; i++)
        {
            int across = Math.Abs((i % Size) - x), along = Math.Abs((i / Size) - y);
            (across, along) = (Math.Min(across, Size - across), Math.Min(along, Size - along));
            crowd[i] += MathF.Exp(((across * across) + (along * along)) / (-2 * Reach * Reach));
        }
    }
}
