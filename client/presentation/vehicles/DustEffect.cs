using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Puffs that a wheel leaves behind.</summary>
public sealed class DustEffect : Effect
{
    private const float Lift = 0.6f;

    private static readonly Vector3 Sand = new(2.9f, 2.4f, 1.9f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0.7f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var puffs = Stream(moment, rate: 30, Life);
        while (puffs.Next())
        {
            var (i, age) = (puffs.Number, puffs.Age);
            var life = age / Life;
            var drift = new Vector3(moment.Random(i + 20) - 0.5f, 0.3f + (age * 1.1f), moment.Random(i + 40) - 0.5f) * (0.5f + age);
            var at = Vector3.Lerp(moment.Trail.Before(age), moment.Place, 0.2f) + drift;   // the wake drags it along a little
            var size = (0.16f + (0.62f * MathF.Sqrt(life))) * (0.8f + (0.4f * moment.Random(i + 60))) * moment.Size;

            // It lies on the ground, which would cut it flat.
            at.Y += size * Lift;
            sprites.Add(SpriteKind.Puff, at, size, Sand, MathF.Min(0.95f, 1.5f * (1 - life)), i);
        }
    }
}
