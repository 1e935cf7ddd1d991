/*
 * Draws a flame at the rocket and a stream of smoke puffs behind it. The flame needs an emitting
 * moment; the puffs do not, so those still in the stream can fade out after it.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Flame and smoke behind a rocket.</summary>
public sealed class RocketEffect : Effect
{
    private static readonly Vector3 HotSmoke = new(3f, 1.4f, 0.4f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0.75f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        if (moment.IsEmitting)
        {
            sprites.AddStreak(moment.Place - (moment.Forward * 1.1f), moment.Place, 0.2f, Warm);
            sprites.Add(SpriteKind.Glow, moment.Place, 0.8f, Warm * 0.7f, 0);
        }

        var puffs = Stream(moment, rate: 20, Life);
        while (puffs.Next())
        {
            var life = puffs.Age / Life;
            // Starts from where the trail was at the puff's birth, so smoke stays behind while the
            // rocket flies on.
            var at = moment.Trail.Before(puffs.Age) + (moment.Scatter(puffs.Number) * (life * 0.35f)) - (moment.Forward * 0.7f);
            // Glows for the first 0.09 s of 0.75.
            var colour = life < 0.12f ? HotSmoke : Smoke * 1.25f;
            sprites.Add(SpriteKind.Puff, at, (0.15f + (0.42f * life)) * moment.Size, colour, 0.85f * (1 - life), puffs.Number);
        }
    }
}
