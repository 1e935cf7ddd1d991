using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>An engine that stalls: dark smoke, and green arcs that leap over the vehicle. Its size is the radius of the vehicle.</summary>
public sealed class StallEffect : Effect
{
    private static readonly Vector3 Soot = new(0.32f, 0.28f, 0.36f);
    private static readonly Vector3 Arc = new(0.25f, 3.2f, 0.6f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0.8f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var puffs = Stream(moment, rate: 16, Life);
        while (puffs.Next())
        {
            var life = puffs.Age / Life;
            var aside = moment.Scatter(puffs.Number) * (0.3f * moment.Size);
            var at = moment.Trail.Before(puffs.Age) + aside + new Vector3(0, (0.4f * moment.Size) + (puffs.Age * 2.2f), 0);
            sprites.Add(SpriteKind.Puff, at, (0.16f + (0.4f * life)) * moment.Size, Soot, 0.85f * (1 - life), puffs.Number);
        }

        if (moment.IsEmitting)
        {
            // Four leap at a time, each for a twentieth of a second.
            var leap = (int)(moment.Age * 20) * 4;
            for (var i = leap; i < leap + 4; i++)
            {
                DrawArc(sprites, moment, i);
            }
        }
    }

    private static void DrawArc(SpriteBatch sprites, in EffectMoment moment, int number)
    {
        const int Parts = 5;
        var (from, to) = (moment.Scatter(number), moment.Scatter(number + 1000));
        var last = moment.Place + (from * moment.Size);
        for (var part = 1; part <= Parts; part++)
        {
            var along = Vector3.Normalize(Vector3.Lerp(from, to, part / (float)Parts) + (moment.Scatter((number * 8) + part) * 0.2f));
            var at = moment.Place + (along * moment.Size);
            sprites.AddStreak(last, at, 0.09f, Arc, 1);
            last = at;
        }
    }
}
