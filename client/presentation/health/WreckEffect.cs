/*
 * Draws a stream of puffs that begin as fire and turn to soot as they rise, with a flickering glow
 * at the source. The glow goes when emission stops, while puffs still in the stream are drawn on.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Flames and black smoke on a vehicle that is about to explode.</summary>
public sealed class WreckEffect : Effect
{
    private static readonly Vector3 Soot = new(0.2f, 0.17f, 0.24f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 1.1f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var puffs = Stream(moment, rate: 34, Life);
        while (puffs.Next())
        {
            // The number serves as seed below, which keeps a puff's drift and size steady between
            // frames.
            var (i, life) = (puffs.Number, puffs.Age / Life);
            var aside = moment.Scatter(i) * (0.35f * moment.Size * (1 + life));
            // Rises 3.2 a second from where the trail was at the puff's birth.
            var at = moment.Trail.Before(puffs.Age) + aside + new Vector3(0, 3.2f * puffs.Age, 0);
            var size = (0.12f + (0.3f * MathF.Sqrt(life))) * moment.Size * (0.7f + (0.6f * moment.Random(i + 60)));
            // Reaches 0 at a third of Life, about 0.37 s, where soot takes over.
            var heat = 1 - (life * 3);
            if (heat > 0)
            {
                sprites.Add(SpriteKind.Fire, at, size * 0.85f, new Vector3(heat, 0, 0), 1, i);
            }
            else
            {
                sprites.Add(SpriteKind.Puff, at, size, Soot, 0.9f * (1 - life), i);
            }
        }

        if (moment.IsEmitting)
        {
            sprites.Add(SpriteKind.Glow, moment.Place, 2 * moment.Size, Warm * (0.22f + (0.05f * MathF.Sin(moment.Age * 31))), 0);
        }
    }
}
