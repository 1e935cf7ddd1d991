/*
 * Draws a steady stream of drops, each thrown up, back and to a side from where the trail was at
 * the drop's age, so that they stay behind as the wheel moves on.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Drops or chips that a wheel throws up behind it.</summary>
public sealed class SpatterEffect : Effect
{
    public Vector3 Colour { get; set; } = Vector3.One;

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0.55f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var drops = Stream(moment, rate: 110, Life);
        while (drops.Next())
        {
            var (i, age) = (drops.Number, drops.Age);
            var (side, rise) = (moment.Random(i) - 0.5f, 2.2f + (2.6f * moment.Random(i + 20)));
            var flight = (moment.Right * (side * 6)) - (moment.Forward * (1 + (2 * moment.Random(i + 40)))) + new Vector3(0, rise, 0);
            var at = moment.Trail.Before(age) + (flight * age) - new Vector3(0, 4.9f * age * age, 0);
            var size = (0.06f + (0.15f * moment.Random(i + 60))) * moment.Size;
            // Held at 1 for the first three quarters of the life, then down to 0: at nine tenths
            // it is 4 * 0.1 = 0.4.
            sprites.Add(SpriteKind.Puff, at, size, Colour, MathF.Min(1, 4 * (1 - (age / Life))), i);
        }
    }
}
