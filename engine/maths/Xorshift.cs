namespace Zell.Engine.Maths;

/// <summary>
/// A random generator whose whole state is one number, never 0. A copy goes on from where it was copied; the original does not
/// notice.
/// </summary>
public struct Xorshift(uint state)
{
    public uint State { get; private set; } = state != 0 ? state : throw new ArgumentException("The state 0 never changes.", nameof(state));

    /// <summary>The present state; the generator then steps.</summary>
    public uint NextUInt()
    {
        var value = State;
        State ^= State << 13;
        State ^= State >> 17;
        State ^= State << 5;
        return value;
    }

    /// <summary>A whole number from 0 (included) to the end (excluded).</summary>
    public int NextInt(int end) => (int)(((ulong)NextUInt() * (uint)end) >> 32);

    /// <summary>A number from 0 (included) to 1 (excluded).</summary>
    public float NextFloat() => BitConverter.UInt32BitsToSingle(0x3F800000 | (NextUInt() >> 9)) - 1;

    /// <summary>A number from the start (included) to the end (excluded).</summary>
    public float NextFloat(float start, float end) => start + (NextFloat() * (end - start));
}
