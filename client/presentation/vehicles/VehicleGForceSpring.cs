/*
 * Simulates one damped spring in three angles, driven by the vehicle's acceleration and turning,
 * and applies it to one part or a chain of first children. OnAwake collects the parts with their
 * rest poses. ReceiveMotionData only stores the newest motion, which goes on pushing until it is
 * replaced. Each late update moves the spring on once, then hands every part its weighted share,
 * as a rotation or as a shift.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

public enum VehicleGForceSpringMode
{
    Rotation = 0,
    Translation = 1,
}

/// <summary>Lets a part of a vehicle, such as an antenna or a load, swing with the vehicle's motion. Angles are in degrees.</summary>
public sealed class VehicleGForceSpring : VehicleMotionReceiver
{
    /// <summary>Whether the part swings about its place in the template, rather than about wherever others have put it.</summary>
    public bool overrideCurrentRotation = true;

    public Transform? target;

    /// <summary>Whether the part's first child swings too, and so on down.</summary>
    public bool propagateOnChildren;

    /// <summary>How much each of them swings, from the first at 0 towards the last at 1.</summary>
    public Curve childrenWeightCurve = Curve.Linear(0, 1, 1, 0);

    public VehicleGForceSpringMode Mode;

    public Vector3 maxTranslation;

    public Vector3 translationRotation;

    public Vector3 minRotation;

    /// <summary>
    /// Limits the swing, and in Translation mode also divides it, so there no component may be
    /// zero.
    /// </summary>
    public Vector3 maxRotation;

    public Vector3 accelerationToRotationRatio;

    public Vector3 angularAccelerationToRotationRatio;

    public Vector3 angularVelocityToRotationRatio;

    public Vector3 stiffness;

    public Vector3 dampening;

    private readonly List<(Transform Transform, Vector3 Position, Quaternion Rotation)> targetsList = [];
    private Quaternion conversionRotation = Quaternion.Identity;
    private Vector3 localAcceleration;
    private Vector3 angularAcceleration;
    private Vector3 angularVelocity;
    private Vector3 currentEulerRotation;
    private Vector3 currentEulerSpeed;

    public override void ReceiveMotionData(in VehicleMotionData motionData) =>
        SetAcceleration(motionData.LocalAcceleration, motionData.AngularAcceleration, motionData.AngularVelocity);

    public void SetAcceleration(Vector3 newLocalAcceleration, Vector3 newAngularAcceleration, Vector3 newAngularVelocity)
    {
        localAcceleration = Vector3.Transform(newLocalAcceleration, conversionRotation);
        angularAcceleration = Vector3.Transform(newAngularAcceleration, conversionRotation);
        angularVelocity = Vector3.Transform(newAngularVelocity, conversionRotation);
    }

    protected override void OnAwake()
    {
        if (target is null)
        {
            Enabled = false;
            return;
        }

        // Taken once, from the directions at awakening. It turns incoming motion by the angle
        // between the target's forward axis and this object's.
        conversionRotation = Quaternion.FromTo(target.Forward, Transform.Forward);
        for (var next = target; next is not null; next = propagateOnChildren && next.ChildCount > 0 ? next.GetChild(0) : null)
        {
            targetsList.Add((next, next.LocalPosition, next.LocalRotation));
        }
    }

    protected override void OnLateUpdate()
    {
        Swing(Runtime.Current.Time.DeltaTime);
        for (var i = 0; i < targetsList.Count; i++)
        {
            // Divides by the count, so the curve's end is not reached: four parts are read at 0,
            // 0.25, 0.5 and 0.75, and the default curve still gives the last one a quarter.
            var weight = propagateOnChildren ? childrenWeightCurve.Evaluate((float)i / targetsList.Count) : 1;
            var (part, position, rotation) = targetsList[i];
            Apply(part, position, rotation, currentEulerRotation * weight);
        }
    }

    private void Swing(float deltaTime)
    {
        // X and Z change places because a push along one axis tilts the part about the other:
        // speeding up pitches it about X, a sideways push rolls it about Z.
        var push = new Vector3(localAcceleration.Z, localAcceleration.Y, localAcceleration.X);
        currentEulerSpeed += push * accelerationToRotationRatio * deltaTime;
        currentEulerSpeed += angularAcceleration * angularAccelerationToRotationRatio * deltaTime;
        currentEulerSpeed += angularVelocity * angularVelocityToRotationRatio * deltaTime;
        // Pulls back towards zero. From an angle of 10, with stiffness 100, dampening 5 and a step
        // of 0.02, the speed becomes -20, then -18 after damping, and the angle 9.64.
        currentEulerSpeed -= currentEulerRotation * stiffness * deltaTime;
        currentEulerSpeed -= currentEulerSpeed * dampening * deltaTime;
        // Uses the speed just computed. The limits hold the angle only, while the speed carries
        // on.
        currentEulerRotation = Vector3.Clamp(currentEulerRotation + (currentEulerSpeed * deltaTime), minRotation, maxRotation);
    }

    private void Apply(Transform part, Vector3 initialPosition, Quaternion initialRotation, Vector3 eulerRotation)
    {
        if (Mode == VehicleGForceSpringMode.Rotation)
        {
            // Without the override, the swing is added to the current rotation, so something else
            // has to set that anew each frame or the swing piles up.
            part.LocalRotation = (overrideCurrentRotation ? initialRotation : part.LocalRotation) * Quaternion.FromEuler(eulerRotation);
            return;
        }

        // The angle's share of its maximum becomes the same share of the translation: 10 of 20
        // degrees with a maxTranslation of 0.2 gives 0.1, if translationRotation is zero.
        var shift = Vector3.Transform(eulerRotation / maxRotation, Quaternion.FromEuler(translationRotation)) * maxTranslation;
        var place = overrideCurrentRotation ? initialPosition : part.LocalPosition;
        // The shift is measured along the part's own axes and is turned into its parent's space
        // here.
        part.LocalPosition = place + Vector3.Transform(shift, part.LocalRotation);
    }
}
