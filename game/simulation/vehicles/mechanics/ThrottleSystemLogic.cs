using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Drives and brakes a vehicle, and keeps it from sliding sideways.</summary>
public static class ThrottleSystemLogic
{
    // How far below the centre of mass the vehicle is pushed. From there it would rear up, and lean out of bends.
    public const float ThrottleApplyPointOffset = 0;
    public const float FrictionApplyPointOffset = 0;

    /// <summary>Below this the throttle counts as released.</summary>
    public const float InputThrottleDeadZone = 0.1f;

    // How much of its sideways speed a vehicle loses in a second, as a factor.
    public const float LateralFriction = 3;
    public const float LateralFrictionBraking = 3.7f;
    public const float LateralFrictionDrifting = 0.5f;

    public const float MaxVelocityToConsiderStopped = 1;

    /// <summary>The seconds that a vehicle stands before it sets off against its former direction.</summary>
    public const float SwitchReverseAfterAutoBrakeTime = 0.5f;

    /// <summary>The throttle agrees with the motion when the cosine between them is above this.</summary>
    public const float VelocityAndThrottleAlignmentDot = -0.3f;

    public const float ValidThrottleValue = 0.01f;
    public const float DefaultDrag = 0;
    public const float DefaultAngularDrag = 0;
    public const float DefaultDragAir = 0.3f;
    public const float DefaultAngularDragAir = 0.3f;

    public static void UpdateDrag(in VehicleMechanicsStatus status, ref PhysicsDamping damping, in PhysicsModifiersData modifiers)
    {
        damping.Linear = ((status.IsOnGround ? DefaultDrag : DefaultDragAir) * modifiers.DragMultiplier) + modifiers.DragAdd;
        damping.Angular = status.IsOnGround ? DefaultAngularDrag : DefaultAngularDragAir;
    }

    /// <summary>Adds up the accelerations of this tick.</summary>
    public static void UpdateThrottle(
        ref VehicleMechanicsStatus status,
        Body body,
        in MovementData movement,
        in PhysicsModifiersData modifiers,
        in VehicleControl control,
        in VehicleMechanicsTick tick)
    {
        var isBraking = ProcessAutoBrake(ref status, control, body, tick.DeltaTime);
        if (!status.IsOnGround)
        {
            return;
        }

        var isReverse = control.Throttle < -InputThrottleDeadZone;
        var maxSpeed = isReverse ? movement.MaxSpeedReverse : movement.MaxSpeed;
        if (isBraking)
        {
            var deceleration = movement.BrakeDeceleration * modifiers.DecelerationMultiplier;
            CalculateBrakeForce(ref status, body, deceleration, maxSpeed, tick);
        }
        else if (MathF.Abs(control.Throttle) > InputThrottleDeadZone)
        {
            var acceleration = isReverse ? movement.ReverseAcceleration : movement.Acceleration;
            var targetSpeed = control.Throttle * maxSpeed * modifiers.MaxSpeedMultiplier;
            CalculateSpeedAcceleration(
                ref status, body, acceleration * modifiers.AccelerationMultiplier, targetSpeed, tick);
        }
        else
        {
            var deceleration = movement.Deceleration * modifiers.DecelerationMultiplier;
            CalculateBrakeForce(ref status, body, deceleration, maxSpeed, tick);
        }

        var friction = VehicleMechanicsStatusUtils.IsDoingDriftManeuver(status) ? LateralFrictionDrifting
            : isBraking ? LateralFrictionBraking : LateralFriction;
        CalculateLateralFriction(ref status, body, friction * modifiers.LateralFrictionMultiplier, tick);
    }

    /// <summary>
    /// Whether the vehicle brakes. Throttle against the motion brakes first; once the vehicle has stood for a moment, it sets off
    /// the other way.
    /// </summary>
    public static bool ProcessAutoBrake(
        ref VehicleMechanicsStatus status, in VehicleControl control, Body body, float deltaTime)
    {
        if (control.Brake)
        {
            status.AutoBrakeTimer = 0;
            return true;
        }

        var forward = body.Rotation.Forward();
        var velocity = body.LinearVelocity;
        var direction = Scalar.Sign(control.Throttle);
        var isStopped = MathF.Abs(Vector3.Dot(velocity, forward)) < MaxVelocityToConsiderStopped;
        if (isStopped && status.AutoBrakeTimer > 0)
        {
            status.AutoBrakeTimer -= deltaTime;
        }

        var isThrottled = MathF.Abs(control.Throttle) > ValidThrottleValue;
        var hasStood = isStopped && status.AutoBrakeTimer <= 0;
        var goesOn = status.ThrottleDirection == direction
            && Vector3.Dot(velocity.NormalizedSafe(), forward * direction) > VelocityAndThrottleAlignmentDot;
        if (hasStood || goesOn || !isThrottled || !status.IsOnGround)
        {
            status.ThrottleDirection = isThrottled ? direction : status.ThrottleDirection;
            status.AutoBrakeTimer = 0;
            return false;
        }

        if (status.AutoBrakeTimer <= 0)
        {
            status.AutoBrakeTimer = SwitchReverseAfterAutoBrakeTime;
        }

        return true;
    }

    /// <summary>Brakes with full strength from a tenth of the top speed on, and ever less below it.</summary>
    public static void CalculateBrakeForce(
        ref VehicleMechanicsStatus status,
        Body body,
        float deceleration,
        float maxSpeed,
        in VehicleMechanicsTick tick)
    {
        var forward = VehicleMechanicsStatusUtils.GetForwardProjectedOnGround(status, body);
        var speed = Vector3.Dot(forward, body.LinearVelocity);
        var strength = Scalar.Clamp(-10 * speed / MathF.Abs(maxSpeed), -1, 1);
        status.ThrottleForce += CompensateGravityOnSlope(forward * deceleration, strength, tick.GravityDir, tick.GravityLength);
    }

    /// <summary>Pushes with full strength up to nine tenths of the target speed, and ever less from there on.</summary>
    public static void CalculateSpeedAcceleration(
        ref VehicleMechanicsStatus status,
        Body body,
        float acceleration,
        float targetSpeed,
        in VehicleMechanicsTick tick)
    {
        var forward = VehicleMechanicsStatusUtils.GetForwardProjectedOnGround(status, body);
        var direction = Scalar.Sign(targetSpeed);
        var target = MathF.Abs(targetSpeed);
        var speed = Scalar.Clamp(Vector3.Dot(forward, body.LinearVelocity) * direction, 0, target);
        var strength = Scalar.Saturate(10 * (target - speed) / target);
        status.ThrottleForce +=
            CompensateGravityOnSlope(forward * (acceleration * direction), strength, tick.GravityDir, tick.GravityLength);
    }

    public static void CalculateLateralFriction(
        ref VehicleMechanicsStatus status, Body body, float lateralFriction, in VehicleMechanicsTick tick)
    {
        var right = VehicleMechanicsStatusUtils.GetRightProjectedOnGround(status, body);
        var speed = Vector3.Dot(right, body.LinearVelocity);
        status.LateralFrictionForce +=
            CompensateGravityOnSlope(right * (-speed * lateralFriction), 1, tick.GravityDir, tick.GravityLength);
    }

    /// <summary>An acceleration uphill gets what gravity would take from it.</summary>
    public static Vector3 CompensateGravityOnSlope(Vector3 acceleration, float mult, Vector3 gravityDir, float gravityLength)
    {
        var length = acceleration.Magnitude();
        if (length > 0)
        {
            mult += gravityLength / length * Scalar.Saturate(-Vector3.Dot(gravityDir, acceleration / length));
        }

        return acceleration * mult;
    }

    public static void ApplyThrottleForces(
        in VehicleMechanicsStatus status, Body body, float deltaTime)
    {
        var share = body.Mass * deltaTime;
        var center = body.CenterOfMass;
        var down = body.Rotation.Down();
        body.Push(status.ThrottleForce * share, center + (down * ThrottleApplyPointOffset));
        body.Push(status.LateralFrictionForce * share, center + (down * FrictionApplyPointOffset));
    }
}
