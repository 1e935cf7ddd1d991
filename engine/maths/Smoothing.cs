using System.Numerics;

namespace Zell.Engine.Maths;

/// <summary>
/// Follows a moving goal like a critically damped spring: as fast as it can without swinging. The caller keeps the velocity.
/// </summary>
public static class Smoothing
{
    private const float ShortestTime = 0.0001f;

    /// <param name="current">Where the value is.</param>
    /// <param name="goal">Where it shall be.</param>
    /// <param name="velocity">Its speed, kept from call to call.</param>
    /// <param name="smoothTime">About the seconds that it lags behind a moving goal.</param>
    /// <param name="deltaTime">The seconds since the last call.</param>
    /// <param name="maxSpeed">The most that it may move in a second.</param>
    public static float Damp(
        float current, float goal, ref float velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity)
    {
        var velocityVector = new Vector3(velocity, 0, 0);
        var result = Damp(new Vector3(current, 0, 0), new Vector3(goal, 0, 0), ref velocityVector, smoothTime, deltaTime, maxSpeed);
        velocity = velocityVector.X;
        return result.X;
    }

    /// <summary>The same for an angle in degrees, which takes the shorter way round.</summary>
    public static float DampAngle(
        float current, float goal, ref float velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity) =>
        Damp(current, current + Scalar.DeltaAngle(current, goal), ref velocity, smoothTime, deltaTime, maxSpeed);

    /// <inheritdoc cref="Damp(float, float, ref float, float, float, float)"/>
    public static Vector3 Damp(
        Vector3 current, Vector3 goal, ref Vector3 velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity)
    {
        if (deltaTime <= 0)
        {
            return current;
        }

        smoothTime = Scalar.Max(ShortestTime, smoothTime);
        var stiffness = 2 / smoothTime;
        var distance = Vectors.ClampMagnitude(current - goal, maxSpeed * smoothTime);
        var reached = current - distance;
        var pull = (velocity + (distance * stiffness)) * deltaTime;
        var decay = MathF.Exp(-stiffness * deltaTime);
        var next = reached + ((distance + pull) * decay);
        velocity = (velocity - (pull * stiffness)) * decay;

        // A value that comes in fast would pass its goal.
        if (Vector3.Dot(goal - current, next - goal) > 0)
        {
            velocity = Vector3.Zero;
            return goal;
        }

        return next;
    }
}
