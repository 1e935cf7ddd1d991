/*
 * Draws a shot as a streak with a glow at its head, worked out from the moment alone.
 */
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A shot in the air, dragging light.</summary>
public sealed class PelletEffect : Effect
{
    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        // Starts 2.4 behind the place and stops at it, so the light never leads the shot.
        sprites.AddStreak(moment.Place - (moment.Forward * 2.4f), moment.Place, 0.09f, Warm * 0.7f);
        sprites.Add(SpriteKind.Glow, moment.Place, 0.42f, White * 0.8f, 0);
    }
}
