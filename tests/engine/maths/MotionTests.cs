/*
 * Tests smoothing over time, the Xorshift generator and the vector helpers, mostly at their
 * limits: overshoot, speed caps, zero lengths and exclusive upper bounds. Damp keeps its velocity
 * in a ref argument, which the caller must hand back on the next step.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Maths;

public class MotionTests
{
    [Theory]
    [InlineData(1 / 30f)]
    [InlineData(1 / 144f)]
    public void SmoothingArrivesWithoutSwingingAtAnyFrameRate(float deltaTime)
    {
        var (value, velocity, half) = (0f, 0f, 0f);
        for (var time = 0f; time < 3; time += deltaTime)
        {
            var next = Smoothing.Damp(value, 10, ref velocity, 0.3f, deltaTime);
            // The previous value is the lower bound and the goal the upper, so a step back fails
            // as much as an overshoot.
            Assert.InRange(next, value, 10);
            value = next;
            // Ends up as the time of the last step still below 5, which has to be similar at both
            // frame rates.
            half = value < 5 ? time + deltaTime : half;
        }

        Assert.Equal(10, value, 1e-3f);
        Assert.InRange(half, 0.2f, 0.3f);
    }

    [Fact]
    public void SmoothingKeepsItsSpeedLimitAndStopsAtTheGoal()
    {
        var velocity = Vector3.Zero;
        var moved = Smoothing.Damp(Vector3.Zero, new Vector3(100, 0, 0), ref velocity, 0.2f, 0.1f, maxSpeed: 5);
        // At most 5 per second for 0.1 seconds, so 0.5.
        Assert.InRange(moved.X, 0.1f, 0.5f);

        var fast = 1000f;
        // At speed 1000 the step would shoot past 1; it stops there and clears the velocity. The
        // tuple is evaluated left to right, so fast is read after the call.
        Assert.Equal((1, 0), (Smoothing.Damp(0, 1, ref fast, 0.2f, 0.1f), fast));
        var turn = 0f;
        // Goes the short way up through 360, and the result isn't wrapped: 10 is reached as 370.
        Assert.InRange(Smoothing.DampAngle(350, 10, ref turn, 0.2f, 0.1f), 350.1f, 370);
    }

    [Fact]
    public void XorshiftGivesItsStateThenSteps()
    {
        var random = new Xorshift(1);
        // Assignment copies the state, so the copy still gives 1 after random has moved on.
        var copy = random;

        Assert.Equal((1u, 270369u, 67634689u), (random.NextUInt(), random.NextUInt(), random.NextUInt()));
        Assert.Equal(1u, copy.NextUInt());
        for (var round = 0; round < 1_000; round++)
        {
            Assert.InRange(random.NextInt(6), 0, 5);
            // The upper bound is exclusive: 2.9999998 is the largest float below 3.
            Assert.InRange(random.NextFloat(-2, 3), -2, 2.9999998f);
        }

        // From a state of zero, xorshift would yield nothing but zeros.
        Assert.Throws<ArgumentException>(() => new Xorshift(0));
    }

    [Fact]
    public void VectorsWithoutALengthStayHarmless()
    {
        Assert.Equal(Vector3.UnitY, Vectors.Normalize(Vector3.Zero, Vector3.UnitY));
        Assert.Equal(new Vector3(0, 2, 0), Vectors.ClampMagnitude(new Vector3(0, 9, 0), 2));
        // The normal has length 4, so it needn't be a unit vector; a zero normal, as below, leaves
        // the vector as it is.
        Assert.Equal(new Vector3(3, 0, 1), Vectors.ProjectOnPlane(new Vector3(3, 5, 1), Vector3.UnitY * 4));
        Assert.Equal(Vector3.One, Vectors.ProjectOnPlane(Vector3.One, Vector3.Zero));
        Assert.Equal(new Vector3(0, 0, 2), Vectors.MoveTowards(Vector3.Zero, new Vector3(0, 0, 5), 2));
        // The goal is only about 1.73 away, less than the step of 2, so the move ends on it.
        Assert.Equal(Vector3.One, Vectors.MoveTowards(Vector3.Zero, Vector3.One, 2));
    }
}
