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

    /// <summary>In degrees a second. Eyes can't follow what swings round faster.</summary>
    private const float FastestTurn = 300;

    private VehicleCameraSystem? vehicle;
    private Motion motion;

    /// <summary>Where it stands, seen from the vehicle's middle, if its object has a scale of 1.</summary>
    public Vector3 Offset { get; set; } = new(0, 3.2f, -7.2f);

    /// <summary>What it looks at, seen from the vehicle's middle.</summary>
    public Vector3 LookOffset { get; set; } = new(0, 0, 6);

    /// <summary>What speed adds to the height of the picture, at <see cref="TopSpeed"/>.</summary>
    public float SpeedFieldOfView { get; set; } = 10;

    public float TopSpeed { get; set; } = 35;

    /// <summary>About the seconds by which it lags behind.</summary>
    public float FollowTime { get; set; } = 0.06f;

    public float HeightTime { get; set; } = 0.16f;

    public float TurnTime { get; set; } = 0.16f;

    public override bool HasTarget => Follow.OrNull() is not null;

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        if (Follow.OrNull() is not { } target)
        {
            return;
        }

        var position = target.Position;
        if (!motion.IsPlaced || Vector3.Distance(position, motion.Position) > WarpDistance)
        {
            motion = new Motion { IsPlaced = true, Position = position, Anchor = position, Heading = HeadingOf(target) };
        }

        Move(position, vehicle is { SteadyViews: > 0 } ? motion.Heading : HeadingOf(target), deltaTime);
        var turn = Quaternion.AboutAxis(worldUp, motion.Heading);
        var eye = motion.Anchor + Vector3.Transform(Offset * Transform.WorldScale, turn);

        // Looking between the vehicle and where it was a moment ago lets it move a little in the picture.
        var seen = Vector3.Lerp(motion.Anchor, position, 0.5f) + Vector3.Transform(LookOffset, turn);
        var opening = SpeedFieldOfView * Scalar.Saturate(motion.Speed / TopSpeed);
        State = new CameraState(eye, Quaternion.LookRotation(seen - eye, worldUp), FieldOfView + opening);
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime)
    {
        // One that followed the same vehicle hands over its swing.
        motion = other is ChaseCamera chase && chase.Follow == Follow ? chase.motion : default;
        UpdateState(worldUp, deltaTime: 0);
    }

    public override void OnTargetWarped(Transform target, Vector3 positionDelta) => motion.IsPlaced &= target != Follow;

    protected override void OnAwake() => vehicle = Owner.GetInParents<VehicleCameraSystem>();

    private void Move(Vector3 position, float heading, float deltaTime)
    {
        if (deltaTime <= 0)
        {
            return;
        }

        var speed = Vector3.Distance(position, motion.Position) / deltaTime;
        motion.Speed += (speed - motion.Speed) * (1 - MathF.Exp(-4 * deltaTime));
        motion.Position = position;
        motion.Heading = Smoothing.DampAngle(motion.Heading, heading, ref motion.HeadingVelocity, TurnTime, deltaTime, FastestTurn);
        var height = Smoothing.Damp(motion.Anchor.Y, position.Y, ref motion.HeightVelocity, HeightTime, deltaTime);
        motion.Anchor = Smoothing.Damp(
            motion.Anchor with { Y = 0 }, position with { Y = 0 }, ref motion.Velocity, FollowTime, deltaTime) with { Y = height };
    }

    /// <summary>The degrees by which the target is turned about the vertical; the last ones while it points straight up or down.</summary>
    private float HeadingOf(Transform target)
    {
        var forward = target.Forward;
        return (forward.X * forward.X) + (forward.Z * forward.Z) < 0.01f
            ? motion.Heading
            : MathF.Atan2(forward.X, forward.Z) * Scalar.RadiansToDegrees;
    }

    private struct Motion
    {
        public bool IsPlaced;

        /// <summary>Of what is followed.</summary>
        public Vector3 Position;

        public float Speed;

        /// <summary>Follows the position softly.</summary>
        public Vector3 Anchor;

        public Vector3 Velocity;
        public float HeightVelocity;

        /// <summary>In degrees.</summary>
        public float Heading;

        public float HeadingVelocity;
    }
}
