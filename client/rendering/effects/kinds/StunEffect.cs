/*
 * Places three stars a third of a turn apart on a circle, from the age alone, so one round takes
 * about 2.4 seconds.
 */
using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Three stars that circle above a stunned vehicle.</summary>
public sealed class StunEffect : Effect
{
    public override float Duration => float.PositiveInfinity;

    /// <summary>
    /// Nothing lingers: once stopped, it ends as soon as its age grows, and EffectPlayer hands
    /// nothing on when disabled.
    /// </summary>
    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos((moment.Age * 2.6f) + (i * MathF.Tau / 3));
            var at = moment.Place + new Vector3(cos * 0.8f, 1.65f * moment.Size, sin * 0.8f);
            sprites.Add(SpriteKind.Star, at, 0.36f, Gold, 0, moment.Age + i);
        }
    }
}
