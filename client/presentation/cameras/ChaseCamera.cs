using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Follows a vehicle from behind and looks ahead of it. It swings round softly, evens out bumps, and falls back and opens up with
/// speed, so that speed is felt.
/// </summary>
public sealed class ChaseCamera : VirtualCamera
{
    /// <summary>Nothing drives that far in a frame: what is followed was put elsewhere.</summary>
    private const float WarpDistance = 8;

    private Vector3 anchor;
    private Vector3 anchorVelocity;
    private Vector3 lastPosition;
    private float heading;
    private float headingVelocity;
    private float speed;
    private bool isPlaced;

    /// <summary>Where it stands, seen from the vehicle's middle.</summary>
    public Vector3 Offset { get; set; } = new(0, 3.2f, -7.2f);

    /// <summary>What it looks at, seen from the vehicle's middle.</summary>
    public Vector3 LookOffset { get; set; } = new(0, 0, 6);

    /// <summary>Height of the picture in degrees for a vehicle that stands.</summary>
    public float FieldOfView { get; set; } = 58;

    /// <summary>What speed adds to it, at <see cref="TopSpeed"/>.</summary>
    public float SpeedFieldOfView { get; set; } = 10;

    public float TopSpeed { get; set; } = 35;

    /// <summary>About the seconds by which it lags behind.</summary>
    public float FollowTime { get; set; } = 0.06f;

    public float HeightTime { get; set; } = 0.16f;

    public float TurnTime { get; set; } = 0.16f;

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        if (Follow.OrNull() is not { } target)
        {
            return;
        }

        var position = target.Position;
        var goalHeading = HeadingOf(target);
        if (!isPlaced || Vector3.Distance(position, lastPosition) > WarpDistance)
        {
            Place(position, goalHeading);
        }

        heading = Smoothing.DampAngle(heading, goalHeading, ref headingVelocity, TurnTime, deltaTime);
        anchor = Follows(position, deltaTime);
        if (deltaTime > 0)
        {
            speed += (Vector3.Distance(position, lastPosition) / deltaTime - speed) * (1 - MathF.Exp(-4 * deltaTime));
        }

        lastPosition = position;
        var turn = Quaternion.AboutAxis(worldUp, heading);
        var eye = anchor + Vector3.Transform(Offset, turn);
        var seen = Vector3.Lerp(anchor, position, 0.5f) + Vector3.Transform(LookOffset, turn);
        State = new CameraState(eye, Quaternion.LookRotation(seen - eye, worldUp), FieldOfView + (SpeedFieldOfView * Scalar.Saturate(speed / TopSpeed)));
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime)
    {
        isPlaced = false;
        UpdateState(worldUp, deltaTime);
    }

    public override void OnTargetWarped(Transform target, Vector3 positionDelta) => isPlaced &= target != Follow;

    /// <summary>The degrees by which the target is turned about the vertical; the last ones while it points straight up or down.</summary>
    private float HeadingOf(Transform target)
    {
        var forward = target.Forward;
        return (forward.X * forward.X) + (forward.Z * forward.Z) < 0.01f ? heading : MathF.Atan2(forward.X, forward.Z) * Scalar.RadiansToDegrees;
    }

    private void Place(Vector3 position, float goalHeading)
    {
        (anchor, lastPosition, heading) = (position, position, goalHeading);
        (anchorVelocity, headingVelocity, speed, isPlaced) = (Vector3.Zero, 0, 0, true);
    }

    private Vector3 Follows(Vector3 position, float deltaTime)
    {
        var height = Smoothing.Damp(anchor.Y, position.Y, ref anchorVelocity.Y, HeightTime, deltaTime);
        var (x, z) = (anchorVelocity.X, anchorVelocity.Z);
        var along = new Vector3(
            Smoothing.Damp(anchor.X, position.X, ref x, FollowTime, deltaTime),
            height,
            Smoothing.Damp(anchor.Z, position.Z, ref z, FollowTime, deltaTime));
        (anchorVelocity.X, anchorVelocity.Z) = (x, z);
        return along;
    }
}
