/*
 * Throws sixteen short streaks forward on falling paths while a star shrinks and fades at the
 * point of contact.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Metal on metal. They fly off along the object's forward axis.</summary>
public sealed class SparksEffect : Effect
{
    public override float Life => 0.35f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        for (var i = 0; i < 16; i++)
        {
            var direction = Vector3.Normalize(moment.Scatter(i) + (moment.Forward * 0.9f)) * (6 + (8 * moment.Random(i + 90)));
            // Speed times age, less half of gravity times age squared: after 0.35 seconds a spark
            // is 0.6 lower than a straight flight would take it.
            var at = moment.Place + (direction * moment.Age) + new Vector3(0, -4.9f * moment.Age * moment.Age, 0);
            sprites.AddStreak(at - (direction * 0.045f), at, 0.035f * moment.Size * (1.2f - life), Vector3.Lerp(White, Warm, life));
        }

        sprites.Add(SpriteKind.Star, moment.Place, moment.Size * ((0.9f * (1 - life)) + 0.2f), White * (1 - life), 0, 0.4f);
    }
}
