/*
 * Guards the float maths that server and clients must agree on bit for bit. One test compares Trig
 * with the double precision functions of Math, one checks the ends of the domains, and one folds
 * thousands of results into a single hash. All random input comes from Xorshift with fixed seeds,
 * so each run sees the same values and a failure can be repeated.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Maths;

public class DeterminismTests
{
    [Fact]
    public void TrigonometryIsRightToTheLastBitOrNext()
    {
        var random = new Xorshift(7);
        for (var round = 0; round < 20_000; round++)
        {
            var angle = random.NextFloat(-20, 20);
            var value = random.NextFloat(-1, 1);
            var (y, x) = (random.NextFloat(-3, 3), random.NextFloat(-3, 3));
            Near(Math.Sin(angle), Trig.Sin(angle));
            Near(Math.Cos(angle), Trig.Cos(angle));
            Near(Math.Asin(value), Trig.Asin(value));
            Near(Math.Acos(value), Trig.Acos(value));
            Near(Math.Atan(angle), Trig.Atan(angle));
            Near(Math.Atan2(y, x), Trig.Atan2(y, x));
        }
    }

    [Fact]
    public void TrigonometryKnowsItsCorners()
    {
        Assert.Equal((0, 1, 0), (Trig.Sin(0), Trig.Cos(0), Trig.Acos(1)));
        Assert.Equal((MathF.PI / 2, MathF.PI, -MathF.PI / 2), (Trig.Asin(1), Trig.Acos(-1), Trig.Atan(float.NegativeInfinity)));
        Assert.Equal((0, MathF.PI, MathF.PI / 2), (Trig.Atan2(0, 0), Trig.Atan2(0, -1), Trig.Atan2(2, 0)));
        // Input outside the domain gives NaN instead of an exception.
        Assert.All([Trig.Sin(float.PositiveInfinity), Trig.Acos(1.1f), Trig.Asin(float.NaN), Trig.Atan2(float.NaN, 1)], value => Assert.True(float.IsNaN(value)));
    }

    /// <summary>A server and its clients compute the same. If this number changes on a machine, that machine can't play along.</summary>
    [Fact]
    public void EveryMachineGetsTheSameBits()
    {
        // The seed, the curve, the number of rounds and the order of the draws and Add calls all
        // go into the expected hash. Changing any of them changes the number without any fault in
        // the maths.
        var random = new Xorshift(99);
        var curve = new Curve(new Keyframe(0, 0, 0, 2), new Keyframe(0.4f, 0.7f, 1, 0.3f), new Keyframe(1, 1, -1, 0));
        var hash = 17u;
        for (var round = 0; round < 5_000; round++)
        {
            var (a, b) = (Next(), Next());
            var turn = Rotation.FromEuler(a * 90);
            var look = Rotation.LookRotation(a, b);
            Add(Vectors.Lerp(a, b, random.NextFloat()));
            Add(turn);
            Add(Rotation.Between(turn, look, random.NextFloat()));
            Add(Rotation.ToEuler(Rotation.FromTo(a, b)));
            Add(curve.Evaluate(random.NextFloat()));
            Add(Trig.Tan(a.X));
        }

        Assert.Equal(4220672830u, hash);

        Vector3 Next() => new(random.NextFloat(-2, 2), random.NextFloat(-2, 2), random.NextFloat(-2, 2));

        void Add<T>(T value) where T : unmanaged
        {
            // Views the value as 32-bit words, so a Vector3 adds three steps and a float one. Cast
            // drops an incomplete last word, so T should be a multiple of four bytes.
            foreach (var bits in MemoryMarshal.Cast<T, uint>(new ReadOnlySpan<T>(in value)))
            {
                // Each step depends on the one before, so order counts as well as bits. The
                // multiplication relies on uint wrapping around on overflow.
                hash = (hash ^ bits) * 16777619;
            }
        }
    }

    /// <summary>
    /// The tolerance is relative, about one float step (2^-23 is roughly 1.19e-7). An expected 0
    /// therefore allows only 0, and a NaN on either side fails.
    /// </summary>
    private static void Near(double expected, float actual) =>
        Assert.True(Math.Abs(expected - actual) <= Math.Abs(expected) * 1.2e-7, $"{actual:R} is not {expected:R}");
}
