/*
 * Draws random discs once from a seed, then sums their light at each pixel of a grey picture.
 */
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Soft specks and a few smears, as on a lens that was in a pocket.</summary>
internal sealed class LensDust : TextureRecipe
{
    public int Specks { get; set; } = 90;

    public int Seed { get; set; }

    public override TextureData Make()
    {
        var random = new Random(Seed);
        // The array fixes the draws; a lazy query would draw new specks for each pixel. Cubing
        // keeps most radii near 0.006.
        var specks = Enumerable.Range(0, Specks).Select(_ =>
            (X: random.NextSingle() * 2, Y: random.NextSingle(), R: 0.006f + (0.06f * MathF.Pow(random.NextSingle(), 3)), Light: 0.2f + (0.5f * random.NextSingle())))
            .ToArray();
        return Grey(512, 256, (u, v) =>
        {
            var light = 0f;
            foreach (var (x, y, r, bright) in specks)
            {
                // Doubling u matches the 2:1 picture, so specks stay round.
                var far = MathF.Sqrt((((u * 2) - x) * ((u * 2) - x)) + ((v - y) * (v - y))) / r;
                // Brightest near the rim: 0.5 at the middle, 0.9 at far 0.8, nothing from 1.
                light += bright * Math.Clamp((1 - far) * 5, 0, 1) * (0.5f + (far / 2));
            }

            return light;
        });
    }
}
