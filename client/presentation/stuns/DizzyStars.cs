using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>The three stars that circle over everybody who has lost his bearings.</summary>
internal static class DizzyStars
{
    public static void Draw(SpriteBatch sprites, in EffectMoment moment, float height, float speed = 2.6f)
    {
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos((moment.Age * speed) + (i * MathF.Tau / 3));
            sprites.Add(SpriteKind.Star, moment.Place + new Vector3(cos * 0.8f, height, sin * 0.8f), 0.42f, Effect.Gold, 0, moment.Age + i);
        }
    }
}
