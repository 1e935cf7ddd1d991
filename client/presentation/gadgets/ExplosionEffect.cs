using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A flash, fire that cools to smoke, a wave on the ground and glowing bits. A size of 1 reaches 3.4 m.</summary>
public sealed class ExplosionEffect : Effect
{
    private const float Reach = 3.4f;
    private const float FireTime = 0.4f;

    public override float Life => 0.9f;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        var (at, age, radius) = (moment.Place, moment.Age, Reach * moment.Size);
        var fire = MathF.Max(0, 1 - (age / FireTime));
        if (age < 0.12f)
        {
            sprites.Add(SpriteKind.Glow, at, radius * 1.9f, White * ((1 - (age / 0.12f)) * 1.2f), 0);
        }

        if (fire > 0)
        {
            sprites.Add(SpriteKind.Glow, at, radius * 2.1f, Warm * (fire * 0.4f), 0);
            AddOnGround(sprites, SpriteKind.Glow, at - new Vector3(0, radius * 0.28f, 0), radius * 2.6f, Warm * (fire * 0.45f));
        }

        if (age < 0.35f)
        {
            var colour = Vector3.Lerp(White, Warm, age / Life) * (1 - (age / 0.35f));
            AddOnGround(sprites, SpriteKind.Ring, at - new Vector3(0, radius * 0.25f, 0), radius * (0.4f + (5 * age)), colour);
        }

        AddBalls(sprites, moment, radius, fire);
        for (var i = 0; i < 14; i++)
        {
            var direction = Vector3.Normalize(moment.Scatter(i + 200) + Vector3.UnitY) * (7 + (9 * moment.Random(i + 240)));
            var bit = at + (direction * age) + new Vector3(0, -4.9f * age * age, 0);
            sprites.AddStreak(bit - (direction * 0.07f), bit, 0.07f * (1 - (age / Life)), Warm);
        }
    }

    private static void AddOnGround(SpriteBatch sprites, SpriteKind kind, Vector3 at, float size, Vector3 colour) =>
        sprites.AddFlat(kind, at, Vector3.UnitX * size, Vector3.UnitZ * size, colour, 0);

    /// <summary>The outer ones cool first.</summary>
    private void AddBalls(SpriteBatch sprites, in EffectMoment moment, float radius, float fire)
    {
        var life = moment.Age / Life;
        var left = 1 - MathF.Min(1, moment.Age / 0.5f);
        var grown = 1 - (left * left * left);
        for (var i = 0; i < 44; i++)
        {
            var direction = moment.Scatter(i);
            direction.Y = MathF.Abs(direction.Y) * 1.1f;
            var outwards = (0.2f + (0.8f * moment.Random(i + 7))) * (0.25f + (0.62f * grown));
            var at = moment.Place + (direction * (radius * outwards)) + new Vector3(0, moment.Age * 1.6f, 0);
            var heat = (fire * 1.5f) - (outwards * 0.75f) - (moment.Random(i + 30) * 0.25f);
            var size = radius * (0.10f + (0.13f * grown)) * (0.6f + (0.9f * moment.Random(i + 50)));
            size *= (1.2f - (outwards * 0.5f)) * (1 - (life * 0.35f));
            if (heat > -0.25f)
            {
                sprites.Add(SpriteKind.Fire, at, size, new Vector3(heat + 0.25f, 0, 0), 1, i);
            }
            else
            {
                sprites.Add(SpriteKind.Puff, at, size * 1.1f, Smoke, MathF.Min(1, 2.2f * (1 - life)), i);
            }
        }
    }
}
