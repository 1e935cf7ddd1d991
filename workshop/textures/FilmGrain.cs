using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Soft specks as on film, around a middle grey.</summary>
internal sealed class FilmGrain : TextureRecipe
{
    public int Size { get; set; } = 128;

    public int Seed { get; set; }

    public override TextureData Make()
    {
        var random = new Random(Seed);
        var raw = new float[Size * Size];
        for (var i = 0; i < raw.Length; i++)
        {
            raw[i] = random.NextSingle() + random.NextSingle() + random.NextSingle() - 1.5f;
        }

        return Grey(Size, Size, (u, v) =>
        {
            int x = (int)(u * Size), y = (int)(v * Size);
            var sum = 0f;
            for (var i = 0; i < 9; i++)
            {
                int dx = (i % 3) - 1, dy = (i / 3) - 1;
                sum += raw[((y + dy + Size) % Size * Size) + ((x + dx + Size) % Size)] / (1 + (2 * ((dx * dx) + (dy * dy))));
            }

            return 0.5f + (sum * 0.3f);
        }, repeats: true);
    }
}
