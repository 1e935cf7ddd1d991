using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Turns what the cameras of a vehicle follow. On the ground it keeps only the vehicle's heading, so that bumps and slopes don't
/// shake the picture; in the air it holds the last one while the vehicle spins.
/// </summary>
public sealed class CameraTargetRotationControl : Behaviour
{
    /// <summary>The cameras whose context counts.</summary>
    public VehicleCameraSystem? cameraSystem;

    /// <summary>The vehicle, whose heading counts.</summary>
    public Transform target = null!;

    /// <summary>How steep the nose must point, from 0 to 1, before the cameras begin to tilt along.</summary>
    public float minVerticalFactor = 0.2f;

    /// <summary>For so many seconds a new context must last before it counts.</summary>
    public float transitionTime = 0.4f;

    /// <summary>The seconds in which the cameras then turn.</summary>
    public float blendTime = 0.3f;

    private readonly FloatDelayer blendDelayer = new(1, 1, 1);
    private float transitionTimeCount;
    private CameraContext nextCameraContext;
    private CameraContext currentCameraContext;
    private Quaternion lastGroundedRotation;
    private Quaternion lastTargetGroundedRotation;

    /// <summary>The vehicle's rotation made level, the less so the steeper it points up or down.</summary>
    public Quaternion GetGroundTargetRotation(Quaternion targetRotation)
    {
        var up = Vector3.Transform(Vector3.UnitY, targetRotation);
        var steepness = Scalar.InverseLerp(minVerticalFactor, 1, MathF.Abs(Vector3.Transform(Vector3.UnitZ, targetRotation).Y));
        var levelled = Quaternion.FromTo(up, Vector3.UnitY) * targetRotation;
        return Quaternion.Between(levelled, targetRotation, Scalar.Min(1, steepness + Scalar.Saturate(-up.Y)));
    }

    protected override void OnEnable()
    {
        if (cameraSystem is not null)
        {
            cameraSystem.OnSetCameraContext += OnSetCameraContext;
        }
    }

    protected override void OnDisable()
    {
        if (cameraSystem is not null)
        {
            cameraSystem.OnSetCameraContext -= OnSetCameraContext;
        }
    }

    protected override void OnUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        blendDelayer.Update(deltaTime);
        UpdateTransition(deltaTime);
        if (currentCameraContext == CameraContext.Debug)
        {
            Transform.Rotation = target.Rotation;
            return;
        }

        if (currentCameraContext == CameraContext.Grounded)
        {
            lastTargetGroundedRotation = GetGroundTargetRotation(target.Rotation);
        }

        UpdateRotationTransition();
    }

    private static float CubicEaseOut(float percent) => ((percent - 1) * (percent - 1) * (percent - 1)) + 1;

    private void OnSetCameraContext(CameraContext newContext) => (transitionTimeCount, nextCameraContext) = (transitionTime, newContext);

    private void UpdateTransition(float deltaTime)
    {
        if (nextCameraContext == currentCameraContext)
        {
            return;
        }

        transitionTimeCount -= deltaTime;
        if (transitionTimeCount <= 0)
        {
            blendDelayer.Reset(0, 1, blendTime);
            currentCameraContext = nextCameraContext;
        }
    }

    private void UpdateRotationTransition()
    {
        lastGroundedRotation = Quaternion.Between(lastGroundedRotation, lastTargetGroundedRotation, CubicEaseOut(blendDelayer.Current));
        Transform.Rotation = lastGroundedRotation;
    }
}
