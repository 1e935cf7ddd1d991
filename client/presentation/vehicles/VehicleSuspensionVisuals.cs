using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A wheel as it is seen. Which spring it hangs on is said by its place in the list.</summary>
[Authored]
public sealed class WheelData
{
    /// <summary>Moves along the spring.</summary>
    public Transform suspensionTransform = null!;

    /// <summary>Spins and steers.</summary>
    public Transform wheelTranform = null!;

    /// <summary>How far the wheel steers along; 0 for one that is fixed, below 0 for one that steers against the others.</summary>
    public float steeringAngleFactor;

    public float throttleSpeedFactor = 1;

    /// <summary>The share of the spring's length that the wheel may use.</summary>
    public float suspensionLengthPercent = 1;

    public float radius = 0.1f;

    public float compressionAngleFactor;

    public float compressionOffsetFactor;

    internal Vector3 LocalPosition { get; set; }

    internal Quaternion LocalRotation { get; set; }

    /// <summary>In degrees.</summary>
    internal float WheelRotation { get; set; }

    internal float Compression { get; set; }
}

/// <summary>Lets wheels follow the ground, spin and steer.</summary>
public sealed class VehicleSuspensionVisuals : Behaviour
{
    private const float CompressionAnimationLerp = 0.9f;

    /// <summary>How far a wheel in the air hangs below its place at rest, in radii. Springs feel farther than toys can be pulled apart.</summary>
    private const float MostDroop = 0.4f;

    /// <summary>The vehicle; without one, this object.</summary>
    public Transform? root;

    public WheelData[] wheelsData = [];

    public float wheelRotationSpeed = 110;

    /// <summary>In degrees.</summary>
    public float maxWheelSteeringRotation = 15;

    /// <summary>How far a wheel moves outward when its spring is pressed together.</summary>
    public float compressionOffset = 0.1f;

    /// <summary>How many degrees a wheel tilts when its spring is pressed together.</summary>
    public float compressionAngle = 7.5f;

    public Curve compressionAnimation = Curve.Linear(0, -1, 1, 1);

    /// <param name="wheelIndex">The number of the wheel and its spring.</param>
    /// <param name="suspensionData">The spring.</param>
    /// <param name="position">Where the spring meets the ground.</param>
    /// <param name="steeringValue">From -1 to 1.</param>
    /// <param name="throttleValue">From -1 to 1.</param>
    /// <param name="forwardSpeed">In metres a second.</param>
    /// <param name="deltaTime">Seconds since the last frame.</param>
    public void UpdateWheel(
        int wheelIndex,
        in SuspensionPointData suspensionData,
        Vector3 position,
        float steeringValue,
        float throttleValue,
        float forwardSpeed,
        float deltaTime)
    {
        if (wheelIndex < wheelsData.Length)
        {
            var wheel = wheelsData[wheelIndex];
            SetWheelPosition(wheel, suspensionData, position);
            UpdateWheelRotation(wheel, forwardSpeed, throttleValue, steeringValue, deltaTime);
            UpdateSteeringRotation(wheel, steeringValue);
        }
    }

    protected override void OnAwake()
    {
        root ??= Transform;
        foreach (var wheel in wheelsData)
        {
            wheel.LocalPosition = Vector3.Transform(wheel.suspensionTransform.Position, root.WorldToLocal);
            wheel.LocalRotation = wheel.suspensionTransform.LocalRotation;
        }
    }

    private void SetWheelPosition(WheelData wheel, in SuspensionPointData suspensionData, Vector3 position)
    {
        ref readonly var toWorld = ref root!.LocalToWorld;
        var up = Vector3.TransformNormal(-suspensionData.Direction, toWorld);
        var atRest = Vector3.Transform(wheel.LocalPosition, toWorld);
        var toGround = up * (Vector3.Dot(position - atRest, up) / up.LengthSquared());
        var longest = suspensionData.RaycastLength * wheel.suspensionLengthPercent;
        var length = MathF.Min(toGround.Length(), longest);
        wheel.Compression = Scalar.Lerp(wheel.Compression, compressionAnimation.Evaluate(1 - (length / longest)), CompressionAnimationLerp);
        var outward = root.Right * (compressionOffset * wheel.Compression * wheel.compressionOffsetFactor);
        var shown = MathF.Min(length, wheel.radius * (1 + MostDroop));
        wheel.suspensionTransform.Position = atRest + (Vectors.Normalize(toGround) * shown) + (up * wheel.radius) + outward;
    }

    private void UpdateWheelRotation(WheelData wheel, float forwardSpeed, float throttle, float steering, float deltaTime)
    {
        var angle = compressionAngle * wheel.Compression * wheel.compressionAngleFactor;
        var tilt = Vector3.Transform(Vector3.UnitZ, wheel.LocalRotation) * angle;
        var turns = forwardSpeed / (wheel.radius * MathF.Tau) * MathF.Pow(MathF.Abs(throttle), MathF.Abs(steering) + 1);
        wheel.WheelRotation = Scalar.Wrap(wheel.WheelRotation + (turns * wheelRotationSpeed * wheel.throttleSpeedFactor * deltaTime), 360);
        wheel.wheelTranform.LocalRotation = Quaternion.FromEuler(tilt) * Quaternion.FromEuler(wheel.WheelRotation, 0, 0);
    }

    private void UpdateSteeringRotation(WheelData wheel, float steering)
    {
        if (wheel.steeringAngleFactor != 0)
        {
            var angle = maxWheelSteeringRotation * steering * wheel.steeringAngleFactor;
            wheel.wheelTranform.Rotation = Quaternion.AboutAxis(root!.Up, angle) * wheel.wheelTranform.Rotation;
        }
    }
}
