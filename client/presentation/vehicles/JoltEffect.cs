/*
 * Draws nine tilted rays that shoot outwards from the vehicle, lengthen and grow thin within 0.3
 * seconds.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A burst of rays around a vehicle that was hit by something small. Its size is the radius of the vehicle.</summary>
public sealed class JoltEffect : Effect
{
    private const int Rays = 9;

    private static readonly Vector3 Yellow = new(3.4f, 1.75f, 0.12f);

    public override float Life => 0.3f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        // The outer end follows a square root and so runs ahead of the inner one: the ray spans
        // 0.75 to 0.95 at first, 0.875 to 1.5 at a quarter of its life, and 1.25 to 2.05 at the
        // end.
        var (from, to) = (0.75f + (0.5f * life), 0.95f + (1.1f * MathF.Sqrt(life)));
        var width = (0.12f + (0.08f * moment.Size)) * (1.1f - life);
        for (var i = 0; i < Rays; i++)
        {
            var (sin, cos) = MathF.SinCos((i + (0.5f * moment.Random(i))) * (MathF.Tau / Rays));
            var up = moment.Up * (0.35f + (0.5f * moment.Random(i + 20)));
            // Normalizing after the tilt keeps steep rays as long as flat ones.
            var ray = Vector3.Normalize((moment.Right * cos) + up + (moment.Forward * sin));
            ray *= moment.Size * (0.85f + (0.3f * moment.Random(i + 40)));
            sprites.AddStreak(moment.Place + (ray * from), moment.Place + (ray * to), width, Yellow, 1);
        }
    }
}
