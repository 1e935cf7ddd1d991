using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A small star now and then on a coin's rim.</summary>
public sealed class CoinEffect : Effect
{
    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var turns = (moment.Age * 0.9f) + moment.Random(1);
        var life = turns % 1;
        if (life < 0.5f)
        {
            var (sin, cos) = MathF.SinCos((moment.Seed * 2.4f) + MathF.Floor(turns));
            var at = moment.Place + new Vector3(cos * 0.35f, 0.35f + (sin * 0.2f), cos * 0.2f);
            sprites.Add(SpriteKind.Star, at, 0.42f * MathF.Sin(life * MathF.Tau), White * 0.6f, 0, life * 1.5f);
        }
    }
}
