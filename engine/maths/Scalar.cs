namespace Zell.Engine.Maths;

/// <summary>Functions of single numbers. <c>MathF</c> passes a NaN on; here it loses against any number.</summary>
public static class Scalar
{
    public const float DegreesToRadians = 0.017453292f;
    public const float RadiansToDegrees = 57.29578f;

    public static float Min(float a, float b) => float.IsNaN(b) || a < b ? a : b;

    public static float Max(float a, float b) => float.IsNaN(b) || a > b ? a : b;

    /// <summary>The value within its bounds. A NaN becomes the upper bound, and the lower bound wins where they cross.</summary>
    public static float Clamp(float value, float min, float max) => Max(min, Min(max, value));

    /// <summary>The value within 0 and 1.</summary>
    public static float Saturate(float value) => Clamp(value, 0, 1);

    /// <summary>-1, 0 or 1; 0 for a NaN as well.</summary>
    public static float Sign(float value) => value > 0 ? 1 : value < 0 ? -1 : 0;

    /// <summary>The value between two others, which are its limits.</summary>
    public static float Lerp(float from, float to, float amount) => LerpUnclamped(from, to, Saturate(amount));

    public static float LerpUnclamped(float from, float to, float amount) => from + (amount * (to - from));

    /// <summary>How far a value is on the way between two others, from 0 to 1; 0 when these are equal.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0 : Saturate((value - from) / (to - from));

    /// <summary>The value that lies in one range as far as the given one lies in another.</summary>
    public static float Remap(float value, float fromStart, float fromEnd, float toStart, float toEnd) =>
        Lerp(toStart, toEnd, InverseLerp(fromStart, fromEnd, value));

    /// <summary>The value brought into 0 (included) to length (excluded) by whole lengths.</summary>
    public static float Wrap(float value, float length)
    {
        var wrapped = value - (MathF.Floor(value / length) * length);
        return wrapped < length ? Max(0, wrapped) : 0;
    }

    /// <summary>The value going up to a length and back down again.</summary>
    public static float PingPong(float value, float length) => length - MathF.Abs(Wrap(value, length * 2) - length);

    /// <summary>The shortest turn from one heading to another, in degrees from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var turn = Wrap(to - from, 360);
        return turn > 180 ? turn - 360 : turn;
    }

    /// <summary>The value brought nearer to its goal by no more than the step.</summary>
    public static float MoveTowards(float current, float goal, float step) =>
        MathF.Abs(goal - current) <= step ? goal : current + (Sign(goal - current) * step);
}
