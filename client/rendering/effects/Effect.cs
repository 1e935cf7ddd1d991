using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>What an effect may go by. It keeps nothing: the same moment always gives the same picture, on every machine.</summary>
/// <param name="Age">Seconds since it began.</param>
/// <param name="Emitted">Seconds for which it gave off new things; less than the age once it was stopped.</param>
/// <param name="Trail">Where it was.</param>
/// <param name="Size">1 is the size that it was made for.</param>
/// <param name="Seed">Tells twins apart.</param>
public readonly record struct EffectMoment(float Age, float Emitted, EffectTrail Trail, float Size, int Seed)
{
    public Vector3 Place => Trail.Now.Translation;

    public Vector3 Forward => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, Trail.Now));

    public Vector3 Right => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, Trail.Now));

    public Vector3 Up => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, Trail.Now));

    public bool IsEmitting => Emitted >= Age;

    /// <summary>A number from 0 to 1 that belongs to the seed and one of its things.</summary>
    public float Random(int thing) => Chance(Seed, thing);

    /// <summary>A direction that belongs to the seed and one of its things.</summary>
    public Vector3 Scatter(int thing)
    {
        var (sin, cos) = MathF.SinCos(Random(thing) * MathF.Tau);
        var y = (Random(thing + 500) * 2) - 1;
        var flat = MathF.Sqrt(1 - (y * y));
        return new Vector3(flat * cos, y, flat * sin);
    }

    private static float Chance(int seed, int thing)
    {
        var x = (uint)((seed * 747796405) + (thing * 277803737) + 1013904223);
        x ^= x >> 15;
        x *= 0x2C1B3C6D;
        x ^= x >> 12;
        x *= 0x297A2D39;
        x ^= x >> 15;
        return (x >> 8) / 16777216f;
    }
}

/// <summary>A picture in motion that is a function of its moment alone.</summary>
public abstract class Effect
{
    protected static readonly Vector3 Warm = new(5.5f, 2.4f, 0.5f);
    protected static readonly Vector3 White = new(6f, 5f, 3.4f);
    protected internal static readonly Vector3 Gold = new(4.2f, 2.5f, 0.5f);
    protected static readonly Vector3 Smoke = new(1.7f, 1.4f, 1.45f);

    /// <summary>How long it gives off new things; endless ones go on until they are stopped.</summary>
    public virtual float Duration => 0;

    /// <summary>How long the things live that it gave off last.</summary>
    public abstract float Life { get; }

    public abstract void Draw(SpriteBatch sprites, in EffectMoment moment);

    /// <summary>The things given off at a steady rate that are still alive: calls for each with its number and age.</summary>
    protected static StreamOfThings Stream(in EffectMoment moment, float rate, float life) => new(moment, rate, life);

    /// <summary>Adds a crisp ring in the plane of two directions of length 1.</summary>
    protected static void AddHoop(
        SpriteBatch sprites, Vector3 middle, Vector3 right, Vector3 up, float radius, float width, Vector3 colour, float opacity)
    {
        const int Parts = 32;
        var from = middle + (right * radius);
        for (var part = 1; part <= Parts; part++)
        {
            var (sin, cos) = MathF.SinCos(part * MathF.Tau / Parts);
            var to = middle + (((right * cos) + (up * sin)) * radius);
            sprites.AddBand(from, to, width, colour, opacity);
            from = to;
        }
    }

    protected ref struct StreamOfThings(in EffectMoment moment, float rate, float life)
    {
        private readonly float now = moment.Age;
        private readonly int last = (int)MathF.Floor(MathF.Min(moment.Emitted, moment.Age) * rate);
        private readonly float share = DetailsManager.instance.maxParticlesMultiplier;
        private int next = Math.Max(0, (int)MathF.Ceiling((moment.Age - life) * rate));

        public int Number { get; private set; }

        public float Age { get; private set; }

        public bool Next()
        {
            // A smaller share thins them out evenly, and always leaves out the same ones.
            while (next <= last && MathF.Floor((next + 1) * share) == MathF.Floor(next * share))
            {
                next++;
            }

            Number = next++;
            Age = now - (Number / rate);
            return Number <= last;
        }
    }
}
