namespace Zell.Engine.Maths;

/// <summary>
/// Trigonometry that gives the same bits on every machine, for everything that a server and its clients both compute.
/// <c>MathF</c> asks the system's C library, and these differ. Radians in and out.
/// </summary>
/// <remarks>Series in double precision, cut where their error is far below what a float can tell.</remarks>
public static class Trig
{
    private const double HalfPi = Math.PI / 2;
    private const double Tan15Degrees = 0.2679491924311227;
    private const double Sqrt3 = 1.7320508075688772;

    public static float Sin(float angle) => (float)SinOfQuarters(angle, 0);

    public static float Cos(float angle) => (float)SinOfQuarters(angle, 1);

    public static (float Sin, float Cos) SinCos(float angle) => (Sin(angle), Cos(angle));

    public static float Tan(float angle) => (float)(SinOfQuarters(angle, 0) / SinOfQuarters(angle, 1));

    /// <summary>The angle whose sine is the value; NaN beyond -1 and 1.</summary>
    public static float Asin(float value) => (float)Atan2(value, Math.Sqrt((1.0 - value) * (1.0 + value)));

    /// <summary>The angle whose cosine is the value; NaN beyond -1 and 1.</summary>
    public static float Acos(float value) => (float)Atan2(Math.Sqrt((1.0 - value) * (1.0 + value)), value);

    public static float Atan(float value) => (float)ArcTangent(value);

    /// <summary>The direction of the point (x, y), from -pi to pi; 0 for the origin.</summary>
    public static float Atan2(float y, float x) => (float)Atan2((double)y, x);

    /// <summary>The sine of an angle and some quarter turns more.</summary>
    private static double SinOfQuarters(double angle, int quarters)
    {
        var turns = Math.Round(angle / HalfPi);
        var rest = angle - (turns * HalfPi);
        var square = rest * rest;
        var quarter = (int)(turns - (Math.Floor(turns / 4) * 4)) + quarters;
        var value = (quarter & 1) == 0
            ? rest * (1 - (square / 6 * (1 - (square / 20 * (1 - (square / 42 * (1 - (square / 72 * (1 - (square / 110))))))))))
            : 1 - (square / 2 * (1 - (square / 12 * (1 - (square / 30 * (1 - (square / 56 * (1 - (square / 90 * (1 - (square / 132)))))))))));
        return (quarter & 2) == 0 ? value : -value;
    }

    private static double Atan2(double y, double x)
    {
        if (x == 0 && y == 0)
        {
            return 0;
        }

        if (double.IsInfinity(x) && double.IsInfinity(y))
        {
            (x, y) = (Math.Sign(x), Math.Sign(y));
        }

        return Math.Abs(y) > Math.Abs(x) ? Math.CopySign(HalfPi, y) - ArcTangent(x / y)
            : x >= 0 || double.IsNaN(x) ? ArcTangent(y / x)
            : ArcTangent(y / x) + Math.CopySign(Math.PI, y);
    }

    private static double ArcTangent(double value)
    {
        var size = Math.Abs(value);
        var angle = size > 1 ? HalfPi - SmallArcTangent(1 / size) : SmallArcTangent(size);
        return Math.CopySign(angle, value);
    }

    /// <summary>The arc tangent of a value from 0 to 1, turned by 30 degrees to where its series ends soon.</summary>
    private static double SmallArcTangent(double value)
    {
        var start = 0.0;
        if (value > Tan15Degrees)
        {
            start = Math.PI / 6;
            value = ((value * Sqrt3) - 1) / (Sqrt3 + value);
        }

        var square = value * value;
        var series = 0.0;
        for (var divisor = 19; divisor > 0; divisor -= 2)
        {
            series = (1.0 / divisor) - (square * series);
        }

        return start + (value * series);
    }
}
