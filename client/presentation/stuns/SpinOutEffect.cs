using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A whirl of dust around a vehicle that spins, and the stars that its driver sees. Its size is the vehicle's radius.</summary>
public sealed class SpinOutEffect : Effect
{
    private const int Puffs = 26;

    private static readonly Vector3 Sand = new(2.9f, 2.4f, 1.9f);
    private static readonly Vector3 Wind = new(3.6f, 3.3f, 3f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var grown = MathF.Min(1, moment.Age * 4);
        for (var i = 0; i < Puffs; i++)
        {
            // A funnel with two arms: wide above, and there slower and thinner.
            var height = i / (float)Puffs;
            var radius = moment.Size * (0.85f + (0.55f * height)) * grown;
            var (sin, cos) = MathF.SinCos((moment.Age * 9) - (height * 5) + (i % 2 * MathF.PI));
            var at = moment.Place + new Vector3(sin * radius, moment.Size * ((1.5f * height) - 0.45f), cos * radius);
            sprites.Add(SpriteKind.Puff, at, moment.Size * (0.24f - (0.13f * height)) * grown, Sand, 0.95f - (0.5f * height), i);
            var along = new Vector3(cos, 0, -sin) * (moment.Size * 0.6f);
            sprites.AddStreak(at - along, at, 0.05f, Wind, 0.5f);
        }

        DizzyStars.Draw(sprites, moment, moment.Size * 1.45f, speed: 5);
    }
}
