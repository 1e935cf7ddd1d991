using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Turns the body of a tracked vehicle after the vehicle's heading, no faster than it can, while its turret looks ahead.</summary>
public sealed class TankBodyRotation : VehicleMotionReceiver
{
    private const float MaxAngleStep = 360;
    private const float AngleInterpolation = 0.2f;

    /// <summary>Gives the heading.</summary>
    public Transform frontReference = null!;

    /// <summary>What turns after it.</summary>
    public Transform bodyBase = null!;

    /// <summary>What looks ahead at once.</summary>
    public Transform[] alignedToFront = [];

    /// <summary>In whole turns a second, at rest.</summary>
    public float minRotationSpeed;

    /// <summary>In whole turns a second, at top speed.</summary>
    public float maxRotationSpeed = 1;

    public Curve rotationSpeedInterpolation = Curve.Linear(0, 0, 1, 1);

    /// <summary>Up to so many degrees behind, the body rests.</summary>
    public float minAngleAllowed;

    /// <summary>So many degrees behind, the body turns as fast as it can.</summary>
    public float maxAngleAllowed = 360;

    public Curve angleInterpolation = Curve.Linear(0, 0, 1, 1);

    private readonly List<Transform> alignedToFrontParents = [];
    private Quaternion lastRotation = Quaternion.Identity;
    private float anglePercent;
    private float speedPercent;

    public override void ReceiveMotionData(in VehicleMotionData motionData) => speedPercent = motionData.ForwardVelocityPercent;

    protected override void OnStart()
    {
        lastRotation = bodyBase.Rotation;
        foreach (var aligned in alignedToFront)
        {
            var parent = new SceneObject("TankTurretAlignedToFrontParent", aligned.Parent?.Owner).Transform;
            aligned.SetParent(parent);
            alignedToFrontParents.Add(parent);
        }
    }

    protected override void OnLateUpdate()
    {
        var goal = frontReference.Rotation;
        var up = frontReference.Up;
        var from = Quaternion.LookRotation(Vectors.ProjectOnPlane(Vector3.Transform(Vector3.UnitZ, lastRotation), up), up);
        var behind = Scalar.InverseLerp(minAngleAllowed, maxAngleAllowed, Quaternion.Angle(from, goal));
        anglePercent = Scalar.Lerp(anglePercent, behind, AngleInterpolation);
        var turnsPerSecond = Scalar.Lerp(minRotationSpeed, maxRotationSpeed, rotationSpeedInterpolation.Evaluate(speedPercent));
        var step = Runtime.Current.Time.DeltaTime * angleInterpolation.Evaluate(anglePercent) * turnsPerSecond * MaxAngleStep;
        lastRotation = bodyBase.Rotation = Quaternion.RotateTowards(from, goal, step);
        foreach (var parent in alignedToFrontParents)
        {
            var upward = parent.Parent?.Up ?? Vector3.UnitY;
            parent.Rotation = Quaternion.LookRotation(Vectors.ProjectOnPlane(frontReference.Forward, upward), upward);
        }
    }
}
