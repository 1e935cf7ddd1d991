/*
 * Draws four rings that rise and narrow one after another, and twelve stars that climb around
 * them. All of it follows from the moment's age and size.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Rings of light that rise where a vehicle comes back, and stars.</summary>
public sealed class ReturnEffect : Effect
{
    private static readonly Vector3 Light = new(3.4f, 3.6f, 4.2f);

    public override float Life => 0.8f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        for (var i = 0; i < 4; i++)
        {
            // Each ring sets out an eighth of Life after the one before; the last reaches 1 just
            // as Life ends, as 1.6 - 0.6 = 1.
            var own = Math.Clamp((life * 1.6f) - (i * 0.2f), 0, 1);
            var radius = moment.Size * (2f - (0.5f * own));
            // Nothing at 0 and 1, so a ring that waits or is done does not show.
            var strength = MathF.Sin(own * MathF.PI);
            var at = moment.Place + new Vector3(0, moment.Size * ((2.6f * own) - 0.6f), 0);
            sprites.AddFlat(SpriteKind.Ring, at, Vector3.UnitX * radius, Vector3.UnitZ * radius, Light * strength, 0);
        }

        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            var radius = moment.Size * (1.4f + (0.5f * moment.Random(i)));
            // The index seeds radius and speed, so a star keeps its path from frame to frame.
            var at = moment.Place + new Vector3(cos * radius, moment.Size * 2.8f * life * (0.4f + moment.Random(i + 20)), sin * radius);
            sprites.Add(SpriteKind.Star, at, 0.45f * MathF.Sin(life * MathF.PI), White, 0, moment.Age * 2);
        }
    }
}
