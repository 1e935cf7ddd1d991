using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A ring and eight stars where a coin was.</summary>
public sealed class CoinTakenEffect : Effect
{
    public override float Life => 0.4f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        sprites.Add(SpriteKind.Ring, moment.Place, 0.5f + (1.3f * life), Gold * (1 - life), 0);
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            var at = moment.Place + (new Vector3(cos, 0.5f + (0.6f * sin), sin) * (0.4f + (1.5f * life)));
            sprites.Add(SpriteKind.Star, at, 0.34f * (1 - life), White, 0);
        }
    }
}
