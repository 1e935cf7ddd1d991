using System.Numerics;
using Zell.Engine;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Effects that belong to no object: those that are left behind where they began, such as explosions, and what is still in the air
/// of those whose object is gone. When there are too many, the oldest makes room.
/// </summary>
public sealed class PassingEffects
{
    private const int Capacity = 64;

    private readonly Passing[] playing = [.. Enumerable.Range(0, Capacity).Select(_ => new Passing { Trail = new EffectTrail() })];
    private int next;
    private double lastDrawn;

    private struct Passing
    {
        public Effect? Effect;
        public EffectTrail Trail;
        public float Age;
        public float Emitted;
        public float Size;
        public int Seed;
    }

    /// <summary>Plays an effect once.</summary>
    /// <param name="effect">What to play.</param>
    /// <param name="at">Where.</param>
    /// <param name="rotation">Which way it looks.</param>
    /// <param name="size">1 is the size that it was made for.</param>
    public void Play(Effect effect, Vector3 at, Quaternion rotation, float size = 1)
    {
        var place = Matrix4x4.CreateFromQuaternion(rotation);
        place.Translation = at;
        ref var passing = ref playing[next++ % Capacity];
        passing.Trail.Restart(place);
        (passing.Effect, passing.Age, passing.Emitted, passing.Size, passing.Seed) = (effect, 0, effect.Duration, size, next);
    }

    public void Play(Effect effect, Vector3 at, float size = 1) => Play(effect, at, Quaternion.Identity, size);

    /// <summary>Lets an effect end that gives off nothing new. Its trail is exchanged for another.</summary>
    internal void Finish(Effect effect, ref EffectTrail trail, float age, float emitted, float size, int seed)
    {
        ref var passing = ref playing[next++ % Capacity];
        (passing.Trail, trail) = (trail, passing.Trail);
        (passing.Effect, passing.Age, passing.Emitted, passing.Size, passing.Seed) = (effect, age, emitted, size, seed);
    }

    internal void Clear()
    {
        foreach (ref var passing in playing.AsSpan())
        {
            passing.Effect = null;
        }
    }

    internal void Draw(SpriteBatch sprites)
    {
        var now = Runtime.Current.Time.Now;
        var passed = (float)(now - lastDrawn);
        lastDrawn = now;
        foreach (ref var passing in playing.AsSpan())
        {
            if (passing.Effect is not { } effect)
            {
                continue;
            }

            passing.Age += passed;
            passing.Trail.Advance(passed, passing.Trail.Now);
            if (passing.Age <= passing.Emitted + effect.Life)
            {
                effect.Draw(sprites, new EffectMoment(passing.Age, passing.Emitted, passing.Trail, passing.Size, passing.Seed));
            }
            else
            {
                passing.Effect = null;
            }
        }
    }
}
