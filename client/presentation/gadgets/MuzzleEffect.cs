/*
 * Draws a gun's flash from the moment alone, as a star, a glow and a streak along the shot, and
 * keeps no state between calls.
 */
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>The flash of a shot.</summary>
public sealed class MuzzleEffect : Effect
{
    public override float Life => 0.08f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        // Shrinks from 0.85 at age 0 to 0.55 at the end of Life.
        sprites.Add(SpriteKind.Star, moment.Place + (moment.Forward * 0.15f), 0.85f - (0.3f * moment.Age / Life), White, 0, 0.78f);
        sprites.Add(SpriteKind.Glow, moment.Place, 1.1f, Warm * 0.5f, 0);
        sprites.AddStreak(moment.Place, moment.Place + (moment.Forward * 1.1f), 0.2f, Warm);
    }
}
