using System.Collections.Immutable;
using System.Text.Json.Serialization;

namespace Zell.Engine.Maths;

/// <summary>A point of a <see cref="Curve"/> and the slopes with which the curve comes and goes.</summary>
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>
/// A value over time, smooth between its keyframes and level before and behind them. A segment with an infinite slope at one
/// end is a step. In JSON it is a list of [time, value, inTangent, outTangent], or a number when it never changes.
/// </summary>
[JsonConverter(typeof(CurveConverter))]
public sealed class Curve
{
    private readonly ImmutableArray<Keyframe> keys;

    /// <exception cref="ArgumentException">There is no keyframe, or their times don't rise.</exception>
    public Curve(params ReadOnlySpan<Keyframe> keys)
    {
        if (keys.IsEmpty)
        {
            throw new ArgumentException("A curve has at least one keyframe.", nameof(keys));
        }

        for (var index = 1; index < keys.Length; index++)
        {
            if (!(keys[index].Time >= keys[index - 1].Time))
            {
                throw new ArgumentException($"Keyframe {index} is earlier than the one before it.", nameof(keys));
            }
        }

        this.keys = [.. keys];
    }

    public ImmutableArray<Keyframe> Keys => keys;

    public static Curve Constant(float value) => new(new Keyframe(0, value));

    /// <summary>A straight line between two points.</summary>
    public static Curve Linear(float startTime, float startValue, float endTime, float endValue)
    {
        var slope = (endValue - startValue) / (endTime - startTime);
        return new Curve(new Keyframe(startTime, startValue, slope, slope), new Keyframe(endTime, endValue, slope, slope));
    }

    /// <summary>The value at a time; a NaN counts as the end.</summary>
    public float Evaluate(float time)
    {
        time = Scalar.Max(Scalar.Min(time, keys[^1].Time), keys[0].Time);
        var right = FirstAfter(time);
        return Interpolate(time, keys[right - 1], keys[Math.Min(right, keys.Length - 1)]);
    }

    /// <summary>The value between two keyframes.</summary>
    public static float Interpolate(float time, in Keyframe left, in Keyframe right)
    {
        if (float.IsInfinity(left.OutTangent) || float.IsInfinity(right.InTangent))
        {
            return left.Value;
        }

        var length = right.Time - left.Time;
        return length == 0 ? left.Value
            : Hermite((time - left.Time) / length, left.Value, length * left.OutTangent, length * right.InTangent, right.Value);
    }

    /// <summary>The cubic that starts and ends with the given values and slopes, at a position from 0 to 1.</summary>
    public static float Hermite(float position, float start, float startSlope, float endSlope, float end)
    {
        // Peers must agree on the last bit, so the order of these sums is fixed.
        var cubic = endSlope + (startSlope + (2 * start) - (2 * end));
        var square = (-3 * start) - (2 * startSlope) + (3 * end) - endSlope;
        return start + (position * (startSlope + (position * (square + (position * cubic)))));
    }

    /// <summary>The number of keyframes up to a time: the index of the first one after it.</summary>
    private int FirstAfter(float time)
    {
        var (first, count) = (0, keys.Length);
        while (count > 0)
        {
            var half = count / 2;
            if (keys[first + half].Time > time)
            {
                count = half;
            }
            else
            {
                first += half + 1;
                count -= half + 1;
            }
        }

        return first;
    }
}
