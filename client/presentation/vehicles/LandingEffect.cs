using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A ring of dust that something heavy throws up when it comes down. Its size is about the radius of the thing.</summary>
public sealed class LandingEffect : Effect
{
    private const int Puffs = 16;

    private static readonly Vector3 Sand = new(2.9f, 2.4f, 1.9f);

    public override float Life => 0.6f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        var grown = 1 - ((1 - life) * (1 - life));
        for (var i = 0; i < Puffs; i++)
        {
            var (sin, cos) = MathF.SinCos((i + moment.Random(i)) * (MathF.Tau / Puffs));
            var radius = moment.Size * (0.85f + ((0.4f + (0.4f * moment.Random(i + 20))) * grown));
            var at = moment.Place + new Vector3(cos * radius, 0.15f + (0.5f * grown * moment.Random(i + 40)), sin * radius);
            var size = moment.Size * (0.08f + (0.17f * grown)) * (0.7f + (0.6f * moment.Random(i + 60)));
            sprites.Add(SpriteKind.Puff, at, size, Sand, MathF.Min(0.9f, 1.6f * (1 - life)), i);
        }
    }
}
