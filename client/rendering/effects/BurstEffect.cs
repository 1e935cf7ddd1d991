using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>What is left of a soap bubble: drops that fly apart. Its size is the radius of the bubble.</summary>
public sealed class BurstEffect : Effect
{
    private static readonly Vector3 Soap = new(1.6f, 3f, 3.6f);

    public override float Life => 0.3f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var life = moment.Age / Life;
        for (var i = 0; i < 26; i++)
        {
            var direction = moment.Scatter(i);
            var at = moment.Place + (direction * (moment.Size * (1 + (0.45f * MathF.Sqrt(life)))));
            sprites.AddStreak(at - (direction * (0.3f * (1 - life))), at, 0.08f * (1 - life), Soap);
        }
    }
}
