/*
 * Draws a lasting pair of flickering flames behind a vehicle and ten streaks of air that sweep
 * back past it, worked out afresh in each Draw from the moment alone, with no state kept between
 * calls.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Two flames, and the air that rushes past.</summary>
public sealed class BoostEffect : Effect
{
    private static readonly Vector3 Flame = new(0.15f, 1.7f, 6f);
    private static readonly Vector3 Core = new(3f, 5f, 7f);
    private static readonly Vector3 Air = new(3f, 4f, 5f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var (back, right) = (-moment.Forward, moment.Right);
        for (var side = -1; side <= 1; side += 2)
        {
            var from = moment.Place + (right * (0.24f * side));
            // The length swings between 1.45 and 1.95. Adding side to the sine's angle sets the
            // two flames 2 radians apart, so they don't flicker in step.
            sprites.AddStreak(from + (back * (1.7f + (0.25f * MathF.Sin((moment.Age * 50) + side)))), from, 0.30f, Flame, 0.9f);
            sprites.AddStreak(from + back, from, 0.14f, Core, 0.8f);

            // From behind, where the player looks from, a flame is no more than its end.
            sprites.Add(SpriteKind.Glow, from + (back * 0.5f), 0.42f + (0.05f * MathF.Sin((moment.Age * 60) + side)), Flame, 0.95f);
            sprites.Add(SpriteKind.Glow, from + (back * 0.7f), 0.24f, Core, 0.9f);
            sprites.Add(SpriteKind.Glow, from + (back * 0.1f), 0.9f, Flame * 0.27f, 0);
        }

        for (var i = 0; i < 10; i++)
        {
            // Three runs a second, staggered by 0.37 of a run per streak. At age 0.5, streak 2 has
            // 1.5 + 0.74 = 2.24, so life is 0.24 and it is 1.94 behind.
            var life = ((moment.Age * 3) + (i * 0.37f)) % 1;
            var aside = (right * ((moment.Random(i) - 0.5f) * 2.4f)) + (Vector3.UnitY * ((moment.Random(i + 20) * 1.3f) - 0.2f));
            var at = moment.Place + (back * (0.5f + (6 * life))) + aside;
            sprites.AddStreak(at + (back * 1.6f), at, 0.03f, Air, 0.7f * (1 - life));
        }
    }
}
