using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Leans the body of a vehicle into what it does: back when it sets off, forward when it brakes, outward in a bend.</summary>
public sealed class VehicleMotionAnimations : VehicleMotionReceiver
{
    /// <summary>What leans.</summary>
    public Transform chassisRoot = null!;

    public VehicleMotionAnimationsConfig config = new();

    private VehicleMotionData motionData;
    private Vector3 initialPosition;
    private Quaternion initialRotation;
    private Vector2 speed;
    private Vector2 gForce;

    /// <summary>The force that is felt on board: to the side, and along the vehicle.</summary>
    public Vector2 GForceValue => gForce;

    public override void ReceiveMotionData(in VehicleMotionData newMotionData) => motionData = newMotionData;

    /// <summary>A kick from the front.</summary>
    public void ApplyBackForce()
    {
        var backward = Vector3.Transform(-Vector3.UnitZ, Quaternion.FromTo(chassisRoot.Forward, Transform.Forward));
        gForce += new Vector2(backward.X, backward.Z) * config.gForcesConfig.maxForce;
    }

    protected override void OnAwake() => (initialPosition, initialRotation) = (chassisRoot.LocalPosition, chassisRoot.LocalRotation);

    protected override void OnUpdate()
    {
        UpdateGForce(Runtime.Current.Time.DeltaTime);
        var time = (float)(Runtime.Current.Time.Now % 3600);
        var speedPercent = Scalar.Saturate(motionData.ForwardVelocityPercent + (speed.LengthSquared() / config.gForcesConfig.maxSpeed));
        Lean(RotationNoise(time, speedPercent));
        chassisRoot.LocalPosition = initialPosition + TranslationNoise(time, speedPercent);
    }

    private void UpdateGForce(float deltaTime)
    {
        var spring = config.gForcesConfig;
        var atSpeed = motionData.ForwardVelocityPercent;
        var dampening = Scalar.Lerp(
            SuspensionConfiguration.DampeningUnclamped(spring.dampening.X),
            SuspensionConfiguration.DampeningUnclamped(spring.dampening.Y),
            atSpeed);
        var stiffness = Scalar.Lerp(
            SuspensionConfiguration.StiffnessUnclamped(spring.stiffness.X),
            SuspensionConfiguration.StiffnessUnclamped(spring.stiffness.Y),
            atSpeed);
        var acceleration = -stiffness * (gForce + (dampening * Clamp(speed, 1)));
        var push = new Vector2(-motionData.LocalAcceleration.X - motionData.AngularAcceleration.Y, -motionData.LocalAcceleration.Z);
        speed = Clamp(speed + ((push + acceleration) * deltaTime), spring.maxSpeed);
        gForce = Clamp(gForce + (speed * deltaTime), spring.maxForce);
    }

    private Vector2 RotationNoise(float time, float speedPercent)
    {
        var noise = config.rotationNoiseAnimationConfig;
        var calm = config.gForcesConfig.maxForce - gForce.Length();
        return new Vector2(
            noise.noiseXBySpeedCurve.Evaluate(speedPercent) * calm * MathF.Sin(noise.frequency.X * time) * noise.amplitude.X,
            noise.noiseYBySpeedCurve.Evaluate(speedPercent) * calm * MathF.Sin(noise.frequency.Y * time) * noise.amplitude.Y);
    }

    private Vector3 TranslationNoise(float time, float speedPercent)
    {
        var noise = config.translationNoiseAnimationConfig;
        var phase = noise.frequency * time;
        var swing = new Vector3(MathF.Sin(phase.X), MathF.Sin(phase.Y), MathF.Sin(phase.Z));
        var bySpeed = new Vector3(
            noise.noiseXBySpeedCurve.Evaluate(speedPercent),
            noise.noiseYBySpeedCurve.Evaluate(speedPercent),
            noise.noiseZBySpeedCurve.Evaluate(speedPercent));
        return swing * 0.5f * noise.amplitude * bySpeed;
    }

    private void Lean(Vector2 rotationNoise)
    {
        var maxAngle = config.gForcesConfig.maxAngle;
        var roll = Quaternion.AboutAxis(Vector3.UnitZ, rotationNoise.X - (maxAngle.X * gForce.X));
        var pitch = Quaternion.AboutAxis(Vector3.UnitX, (maxAngle.Y * gForce.Y) + rotationNoise.Y);
        var up = Vector3.Transform(Vector3.UnitY, roll * pitch);
        var forward = Vectors.Normalize(Vectors.ProjectOnPlane(Vector3.UnitZ, up));
        if (forward != Vector3.Zero)
        {
            chassisRoot.LocalRotation = Quaternion.LookRotation(forward, up) * initialRotation;
        }
    }

    private static Vector2 Clamp(Vector2 vector, float length) =>
        vector.LengthSquared() > length * length ? Vector2.Normalize(vector) * length : vector;
}
