using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>What the bubble gun blows at its target: a swarm of soap bubbles.</summary>
public sealed class BubblesEffect : Effect
{
    private const float Reach = 18;

    private static readonly Vector3 Soap = new(0.7f, 2.1f, 2.9f);
    private static readonly Vector3 Rose = new(2.9f, 0.9f, 2.2f);

    public override float Duration => 0.15f;

    public override float Life => 0.7f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var bubbles = Stream(moment, rate: 150, Life);
        while (bubbles.Next())
        {
            var (i, life) = (bubbles.Number, bubbles.Age / Life);
            var flown = 1 - ((1 - life) * (1 - life));
            var aside = moment.Scatter(i) * (0.15f + (2 * flown * moment.Random(i + 300)));
            var at = moment.Place + (moment.Forward * (Reach * flown * (0.45f + (0.55f * moment.Random(i + 100))))) + aside;
            var size = (0.16f + (0.36f * moment.Random(i + 200))) * MathF.Min(1, 5 * life) * (life > 0.9f ? 1.3f : 1);
            var colour = (i % 3 == 0 ? Rose : Soap) * MathF.Min(1, 6 * (1 - life));
            sprites.Add(SpriteKind.Ring, at, size, colour, 0.8f);
            sprites.Add(SpriteKind.Glow, at + new Vector3(0, size * 0.35f, 0), size * 0.45f, White, 0);
        }
    }
}
