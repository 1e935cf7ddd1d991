using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Where something was during the last second or so: what it left behind stays there.</summary>
public sealed class EffectTrail
{
    private const int Capacity = 64;
    private const float Step = 1 / 30f;

    private readonly (float Time, Vector3 Place)[] past = new (float, Vector3)[Capacity];
    private int count;
    private float now;

    public EffectTrail()
    {
    }

    /// <summary>A trail that has always been here, or that came along at a steady speed.</summary>
    public EffectTrail(in Matrix4x4 place, Vector3 velocity = default)
    {
        Now = place;
        for (var i = Capacity - 1; velocity != default && i >= 0; i--)
        {
            past[count++] = (-i * Step, place.Translation - (velocity * (i * Step)));
        }
    }

    public Matrix4x4 Now { get; private set; }

    public void Advance(float seconds, in Matrix4x4 place)
    {
        now += seconds;
        Now = place;
        if (count == 0 || now - past[(count - 1) % Capacity].Time >= Step)
        {
            past[count++ % Capacity] = (now, place.Translation);
        }
    }

    /// <summary>The place so many seconds ago; the oldest one known for earlier times.</summary>
    public Vector3 Before(float seconds)
    {
        var wanted = now - seconds;
        var later = (Time: now, Place: Now.Translation);
        for (var i = count - 1; i >= Math.Max(0, count - Capacity); i--)
        {
            var earlier = past[i % Capacity];
            if (earlier.Time <= wanted)
            {
                var span = later.Time - earlier.Time;
                return span <= 0 ? earlier.Place : Vector3.Lerp(earlier.Place, later.Place, (wanted - earlier.Time) / span);
            }

            later = earlier;
        }

        return later.Place;
    }

    /// <summary>Forgets the past: the thing was put somewhere else.</summary>
    public void Restart(in Matrix4x4 place)
    {
        (Now, count) = (place, 0);
    }
}
