/*
 * Draws a burst of turning paper strips without keeping any state for them. Each strip's place,
 * turn and opacity are worked out anew from the effect's age and the strip's index, so one
 * instance can serve many bursts.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Paper that shoots up and flutters down, for who has won.</summary>
public sealed class ConfettiEffect : Effect
{
    private const int Count = 70;
    private const float Drag = 2.4f;
    private const float FallSpeed = 1.1f;

    private static readonly Vector3[] Colours = [new(3, 0.6f, 0.09f), new(0.1f, 1.2f, 2.3f), new(3, 1.7f, 0.15f), new(2.9f, 2.7f, 2.3f), new(2.8f, 0.7f, 1)];

    public override float Life => 3;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var age = moment.Age;
        // The integral of a speed that decays by Drag: it nears 1 / 2.4, about 0.42, so a strip
        // starting upwards at 6 climbs about 2.5 before falling is counted.
        var flown = (1 - MathF.Exp(-Drag * age)) / Drag;
        // Full until age 2.6, then fading to 0 at 3.
        var opacity = MathF.Min(1, (Life - age) * 2.5f);
        for (var i = 0; i < Count; i++)
        {
            var scatter = moment.Scatter(i);
            var speed = new Vector3(scatter.X * 3.4f, 6 + (scatter.Y * 2.2f), scatter.Z * 3.4f) * moment.Size;
            var sway = 0.18f * MathF.Sin((age * 3) + i);
            var at = moment.Place + (speed * flown) + new Vector3(sway, -FallSpeed * (age - flown), 0);
            var turn = Quaternion.CreateFromYawPitchRoll((age * 4) + i, (age * (5 + (3 * moment.Random(i)))) + (i * 2), i);
            var size = 0.05f * moment.Size;
            sprites.AddFlat(
                SpriteKind.Band, at, Vector3.Transform(Vector3.UnitX * size, turn), Vector3.Transform(Vector3.UnitY * size * 1.5f, turn),
                Colours[i % Colours.Length], opacity);
        }
    }
}
