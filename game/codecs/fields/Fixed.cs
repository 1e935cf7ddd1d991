using System.Numerics;

namespace Zell.Clankers.Codecs;

/// <summary>A value in a record that stands for one of another type in a component.</summary>
public interface IRecorded<TSelf, TValue> where TSelf : IRecorded<TSelf, TValue>
{
    TValue Value { get; }

    static abstract TSelf Of(TValue value);
}

/// <summary>A number in whole steps. What is finer is cut off, and what is too large stays at the end of the range.</summary>
public readonly record struct Fixed<TScale>(int Steps) : IRecorded<Fixed<TScale>, float> where TScale : IScale
{
    public float Value => Steps * TScale.StepSize;

    public static Fixed<TScale> Of(float value) => new((int)(value * TScale.Steps));
}

/// <inheritdoc cref="Fixed{TScale}"/>
public readonly record struct FixedVector2<TScale>(Fixed<TScale> X, Fixed<TScale> Y)
    : IRecorded<FixedVector2<TScale>, Vector2> where TScale : IScale
{
    public Vector2 Value => new(X.Value, Y.Value);

    public static FixedVector2<TScale> Of(Vector2 value) => new(Fixed<TScale>.Of(value.X), Fixed<TScale>.Of(value.Y));
}

/// <inheritdoc cref="Fixed{TScale}"/>
public readonly record struct FixedVector3<TScale>(Fixed<TScale> X, Fixed<TScale> Y, Fixed<TScale> Z)
    : IRecorded<FixedVector3<TScale>, Vector3> where TScale : IScale
{
    public Vector3 Value => new(X.Value, Y.Value, Z.Value);

    public static FixedVector3<TScale> Of(Vector3 value) =>
        new(Fixed<TScale>.Of(value.X), Fixed<TScale>.Of(value.Y), Fixed<TScale>.Of(value.Z));
}

/// <summary>A rotation in whole steps. It comes back with the length 1, and as none at all where nothing is left of it.</summary>
public readonly record struct FixedQuaternion<TScale>(Fixed<TScale> X, Fixed<TScale> Y, Fixed<TScale> Z, Fixed<TScale> W)
    : IRecorded<FixedQuaternion<TScale>, Quaternion> where TScale : IScale
{
    private const float SmallestNormal = 1.1754944e-38f;

    public Quaternion Value
    {
        get
        {
            var rotation = new Quaternion(X.Value, Y.Value, Z.Value, W.Value);
            var lengthSquared = rotation.LengthSquared();
            return lengthSquared > SmallestNormal ? rotation * (1 / MathF.Sqrt(lengthSquared)) : Quaternion.Identity;
        }
    }

    public static FixedQuaternion<TScale> Of(Quaternion value) =>
        new(Fixed<TScale>.Of(value.X), Fixed<TScale>.Of(value.Y), Fixed<TScale>.Of(value.Z), Fixed<TScale>.Of(value.W));
}

/// <summary>A number of 64 bits as two of 32.</summary>
public readonly record struct SplitLong(int Low, int High) : IRecorded<SplitLong, long>
{
    public long Value => ((long)High << 32) | (uint)Low;

    public static SplitLong Of(long value) => unchecked(new((int)value, (int)(value >> 32)));
}

/// <summary>Seconds in steps of which each tick takes a hundred, so that a timer that runs is foretold exactly.</summary>
public readonly record struct FixedTime(int Steps) : IRecorded<FixedTime, float>
{
    private const float StepsPerSecond = 3000;

    public float Value => Steps / StepsPerSecond;

    public static FixedTime Of(float value) => new((int)MathF.Round(value * StepsPerSecond));
}
