using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>The soft shadow of a cloud: black where the sun doesn't reach, white around it.</summary>
internal sealed class Cloud : TextureRecipe
{
    private const int Puffs = 14;

    public int Size { get; set; } = 128;

    public int Seed { get; set; }

    public override TextureData Make()
    {
        var random = new Random(Seed);
        var puffs = Enumerable.Range(0, Puffs).Select(_ =>
            (X: 0.5f + ((random.NextSingle() - 0.5f) * 0.46f), Y: 0.5f + ((random.NextSingle() - 0.5f) * 0.3f), R: 0.09f + (random.NextSingle() * 0.1f)))
            .ToArray();
        return Grey(Size, Size, (u, v) =>
        {
            var open = 1f;
            foreach (var (x, y, r) in puffs)
            {
                var far = (((u - x) * (u - x)) + ((v - y) * (v - y))) / (r * r);
                open *= 1 - (0.75f * MathF.Exp(-far));
            }

            // Nothing is left at the edge, as the texture goes on beyond it.
            var edge = Math.Clamp(MathF.Min(MathF.Min(u, 1 - u), MathF.Min(v, 1 - v)) * 10, 0, 1);
            return 1 - ((1 - open) * edge);
        });
    }
}
