/*
 * Three ways of turning, all driven by frame time while active. AutoRotate builds each rotation
 * from the one held at its start, AutoRotateAround adds a small turn to the present pose, and
 * AutoRotateBounce blends between two ends fixed in OnStart.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;

namespace Zell.Autos;

/// <summary>Turns for ever.</summary>
public sealed class AutoRotate : AutoBehaviour
{
    /// <summary>In degrees a second.</summary>
    public float rotationSpeed = 500;

    public Vector3 rotationAxis;

    private float angle;
    private Quaternion originalRotation = Quaternion.Identity;

    public override void StartAction()
    {
        // Each update turns from this rotation by the whole angle, so rounding errors do not pile
        // up in the transform.
        originalRotation = Transform.LocalRotation;
        base.StartAction();
    }

    protected override void OnStart()
    {
        // If active was set beforehand, nobody has called StartAction yet, and the rotation to
        // build on would still be the identity.
        if (active)
        {
            StartAction();
        }
    }

    protected override void OnUpdate()
    {
        // An axis of zero gives no direction to turn about.
        if (active && rotationAxis != Vector3.Zero)
        {
            // A round more makes no difference but to the precision.
            angle = Scalar.Wrap(angle + (rotationSpeed * Runtime.Current.Time.DeltaTime), 360);
            // The turn stands on the right, so the axis is meant in the object's own starting
            // frame.
            Transform.LocalRotation = originalRotation * Quaternion.AboutAxis(Vectors.Normalize(rotationAxis), angle);
        }
    }
}

/// <summary>Flies round a place, and turns with it.</summary>
public sealed class AutoRotateAround : AutoBehaviour
{
    /// <summary>In degrees a second.</summary>
    public float speed = 50;

    public Vector3 center;

    public Vector3 axis;

    protected override void OnUpdate()
    {
        if (active)
        {
            var turn = Quaternion.AboutAxis(Vectors.Normalize(axis), speed * Runtime.Current.Time.DeltaTime);
            // Turning the offset from the center keeps the distance, and the same turn on the
            // rotation keeps the same side towards the center.
            Transform.SetPose(center + Vector3.Transform(Transform.Position - center, turn), turn * Transform.Rotation);
        }
    }
}

/// <summary>Turns to and fro.</summary>
public sealed class AutoRotateBounce : AutoBehaviour
{
    /// <summary>Of one way, in seconds.</summary>
    public float duration = 1;

    public Vector3 axis;

    /// <summary>From one end to the other, in degrees.</summary>
    public float angle;

    public Curve rotationCurve = Curve.Linear(0, 0, 1, 1);

    private Quaternion startRotation;
    private Quaternion endRotation;
    private float timer;

    protected override void OnStart()
    {
        startRotation = Transform.LocalRotation;
        // Fixed here, so an axis or angle changed later does not move the end.
        endRotation = startRotation * Quaternion.AboutAxis(Vectors.Normalize(axis), angle);
    }

    protected override void OnUpdate()
    {
        if (active && axis != Vector3.Zero)
        {
            timer += Runtime.Current.Time.DeltaTime;
            // With duration 2, a timer of 3 folds back to 1, half way on the return. The clamp
            // keeps a curve that overshoots within the two ends.
            var way = Scalar.Saturate(rotationCurve.Evaluate(Scalar.PingPong(timer, duration) / duration));
            Transform.LocalRotation = Quaternion.Lerp(startRotation, endRotation, way);
        }
    }
}
