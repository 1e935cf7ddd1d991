/*
 * Draws three rings, a wider ring on the ground, a glow and 18 streaks, whose reach grows and
 * whose light fades with the moment's age. Nothing is stored between calls.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A violet wave that runs over the ground and throws everybody off. A size of 1 reaches 1 m.</summary>
public sealed class PulseEffect : Effect
{
    private static readonly Vector3 Violet = new(3f, 1.1f, 6.5f);
    private static readonly Vector3 Crest = new(1.3f, 0.3f, 3.2f);

    public override float Life => 0.5f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        // Fast at first, then slowing: at half of Life the wave has already grown to 0.75.
        var grown = 1 - ((1 - life) * (1 - life));
        var fading = 1 - life;
        for (var wave = 0; wave < 3; wave++)
        {
            // The rings reach 1.12, 0.9 and 0.68 of the grown size; the inner ones start higher
            // and sink to 0.1 as fading nears 0.
            var reach = moment.Size * grown * (1.12f - (0.22f * wave));
            var at = moment.Place + new Vector3(0, 0.1f + (0.35f * wave * fading), 0);
            sprites.AddFlat(SpriteKind.Ring, at, Vector3.UnitX * reach, Vector3.UnitZ * reach, Crest, 0.9f * fading);
        }

        var spread = moment.Size * grown * 1.15f;
        var ground = moment.Place + new Vector3(0, 0.1f, 0);
        sprites.AddFlat(SpriteKind.Ring, ground, Vector3.UnitX * spread, Vector3.UnitZ * spread, Violet * (0.4f * fading), 0);

        sprites.Add(SpriteKind.Glow, moment.Place, moment.Size * (0.25f + (0.4f * grown)), Violet * (0.5f * fading * fading), 0);
        for (var i = 0; i < 18; i++)
        {
            // Each streak starts from its own twentieth-degree step, and its index as seed shifts
            // it from there.
            var (sin, cos) = MathF.SinCos((i + moment.Random(i)) * (MathF.Tau / 18));
            var direction = new Vector3(cos, 0.12f + (0.3f * moment.Random(i + 20)), sin);
            var to = moment.Place + (direction * (moment.Size * grown));
            // The tail shortens from a quarter of the size to nothing.
            sprites.AddStreak(to - (direction * (moment.Size * 0.25f * fading)), to, 0.1f * fading, Violet);
        }
    }
}
