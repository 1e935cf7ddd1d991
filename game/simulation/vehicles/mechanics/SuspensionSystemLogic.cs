using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Holds a vehicle above the ground, and upright.</summary>
public static class SuspensionSystemLogic
{
    /// <summary>The share by which the remembered slope turns to its goal in a tick in the air.</summary>
    public const float AirRecoverUpGroundNormalLerp = 0.1f;

    /// <summary>Steep surfaces count less for the slope, but never less than this.</summary>
    public const float MinSurfaceNormalWeight = 0.001f;

    // How hard a vehicle is turned upright.
    public const float TorqueSpeedMultGrounded = 0.7f;
    public const float TorqueSpeedMultOnAir = 0.07f;

    /// <summary>How far a vehicle in the air leans to where it flies, in radians.</summary>
    public const float FallingFacingRotationAngle = 0.17453292f;

    /// <summary>Finds out what the vehicle stands on, and tells those who show the wheels.</summary>
    public static void ProcessSuspensionGroundNormal(
        ref VehicleMechanicsStatus status,
        in SuspensionData suspensionData,
        ReadOnlySpan<RaycastResult> raycastResults,
        Span<SuspensionPresentationResult> suspensionResults,
        Body body)
    {
        var hitCount = 0;
        var weightedNormals = Vector3.Zero;
        for (var index = 0; index < raycastResults.Length; index++)
        {
            ref readonly var result = ref raycastResults[index];
            if (result.hasHitted)
            {
                hitCount++;
                var normal = result.raycastHit.Normal;
                weightedNormals += normal * Scalar.Max(Vector3.Dot(float3Ext.up, normal), MinSurfaceNormalWeight);
            }

            suspensionResults[index] = new SuspensionPresentationResult
            {
                RaycastHitLengthPercent = result.hasHitted ? result.validFraction : 1,
                RaycastHitPosition = GroundPoint(result),
            };
        }

        status.IsOnGround = hitCount >= (int)MathF.Ceiling(suspensionData.NumPoints * 0.5f);
        status.NumWheelsOnGroundPercent = (float)hitCount / suspensionData.NumPoints;

        var target = CalculateGroundNormalOnAir(body);
        if (hitCount > 0)
        {
            // Between two walls the normals may cancel each other out.
            target = weightedNormals.NormalizedSafe(float3Ext.up);
            if (raycastResults.Length >= 3)
            {
                var share = status.NumWheelsOnGroundPercent * status.NumWheelsOnGroundPercent * status.NumWheelsOnGroundPercent;
                var plane = ProcessGroundNormalBasedOnHitPoints(raycastResults).NormalizedSafe(target);
                target = (target + ((plane - target) * share)).NormalizedSafe(target);
            }
        }

        status.GroundNormal += (target - status.GroundNormal)
            * (status.IsOnGround ? status.NumWheelsOnGroundPercent : AirRecoverUpGroundNormalLerp);
    }

    /// <summary>The slope of the planes through each three springs in a row, going round the vehicle. Its length means nothing.</summary>
    public static Vector3 ProcessGroundNormalBasedOnHitPoints(ReadOnlySpan<RaycastResult> raycastResults)
    {
        var sum = Vector3.Zero;
        for (var index = 2; index < raycastResults.Length; index++)
        {
            sum += GetGroundNormalBasedOnHitPoints(
                GroundPoint(raycastResults[index - 2]), GroundPoint(raycastResults[index - 1]), GroundPoint(raycastResults[index]));
        }

        return sum;
    }

    /// <summary>Points up when the points go round clockwise, seen from above.</summary>
    public static Vector3 GetGroundNormalBasedOnHitPoints(Vector3 point0, Vector3 point1, Vector3 point2) => Vector3.Cross(
        (point0 - point1).NormalizedSafe(float3Ext.right), (point0 - point2).NormalizedSafe(float3Ext.forward));

    /// <summary>Upright, but leaning a little to where the vehicle flies.</summary>
    public static Vector3 CalculateGroundNormalOnAir(Body body)
    {
        var direction = body.LinearVelocity.NormalizedSafe();
        var look = Quaternion.LookRotationSafe(direction, body.Rotation.Up());
        var axis = look.Right().ProjectOnPlane(float3Ext.up);
        var (sin, cos) = Trig.SinCos(FallingFacingRotationAngle * 0.5f);
        return new Quaternion(axis * sin, cos).Up();
    }

    /// <summary>Pushes the vehicle off the ground, spring by spring: each feels what the ones before it did.</summary>
    public static void CalculateAndApplySuspensionImpulses(
        float gravityScale,
        Body body,
        in SuspensionData suspensionData,
        ReadOnlySpan<RaycastResult> raycastResults)
    {
        var massOnPoint = body.Mass / suspensionData.NumPoints;
        foreach (ref readonly var result in raycastResults)
        {
            if (result.hasHitted)
            {
                var speed = body.VelocityAt(result.raycastInput.Start);
                var impulse = CalculateSuspensionImpulse(result, speed, massOnPoint, suspensionData);
                body.Push(impulse * gravityScale, result.raycastInput.Start);
            }
        }
    }

    public static Vector3 CalculateSuspensionImpulse(
        in RaycastResult result, Vector3 velocityAtPoint, float massOnPoint, in SuspensionData suspensionData)
    {
        var normal = result.raycastHit.Normal;
        var compression = CalculateCompressionRatio(result);
        var spring = compression * suspensionData.Stiffness * suspensionData.StiffnessEffectiveness.Evaluate(compression) * massOnPoint;
        var damping = compression * suspensionData.Dampening * suspensionData.DampeningEffectiveness.Evaluate(compression);
        return normal * (spring * (compression - (damping * Scalar.Clamp(Vector3.Dot(velocityAtPoint, normal), -1, 1))));
    }

    /// <summary>How far the spring is pressed together, from 0 to 1.</summary>
    public static float CalculateCompressionRatio(in RaycastResult result) =>
        result.hasHitted ? Scalar.Saturate(1 - result.validFraction) : 0;

    /// <summary>Turns the vehicle so that it stands on its wheels, and calms what turns it away.</summary>
    public static void ApplySuspensionStabilization(
        in VehicleMechanicsStatus status,
        in VehicleMechanicsData mechanicsData,
        in VehicleControl control,
        Body body,
        float deltaTime)
    {
        var mass = body.Mass;
        var up = body.Rotation.Up();
        var correction = GetRadiansEulerSafe(up, status.GroundNormal);
        float strength;
        if (status.IsOnGround)
        {
            strength = status.NumWheelsOnGroundPercent * TorqueSpeedMultGrounded;
            CalmTilt(status, mechanicsData, control, body, up, correction);
        }
        else
        {
            var fall = Vector3.Dot(body.LinearVelocity, float3Ext.down) * 0.1f;
            var rise = 1 - Scalar.Min(-fall, 1);
            var falling = fall >= 0 ? 1 : rise * rise;
            var upright = Scalar.Saturate(Vector3.Dot(status.GroundNormal, up));
            strength = falling * TorqueSpeedMultOnAir * (1 - (upright * upright));
            body.Turn(body.AngularVelocity * (-deltaTime * (1 - falling) * mass));
        }

        body.Turn(correction * (mass * strength));
    }

    public static float CalculateForwardVelocityPercent(
        in VehicleMechanicsStatus status, in MovementData movement, Body body)
    {
        var forward = VehicleMechanicsStatusUtils.GetForwardProjectedOnGround(status, body);
        return Scalar.Saturate(MathF.Abs(Vector3.Dot(forward, body.LinearVelocity)) / movement.MaxSpeed);
    }

    /// <summary>The turn from one direction to another, as an axis times radians. Beyond 90 degrees it becomes smaller again.</summary>
    public static Vector3 GetRadiansEulerSafe(Vector3 from, Vector3 to)
    {
        var axis = Vector3.Cross(from, to);
        var angle = Trig.Asin(Scalar.Clamp(axis.Magnitude(), -1, 1));
        return mathExt.Approximately(angle, 0) ? Vector3.Zero : axis.NormalizedSafe() * angle;
    }

    public static void UpdateAirTime(ref VehicleMechanicsStatus status, float deltaTime) =>
        status.AirTimer = status.IsOnGround ? 0 : status.AirTimer + deltaTime;

    private static void CalmTilt(
        in VehicleMechanicsStatus status,
        in VehicleMechanicsData mechanicsData,
        in VehicleControl control,
        Body body,
        Vector3 up,
        Vector3 correction)
    {
        var spin = body.AngularVelocity;
        var spinAboutUp = float3Ext.Scale(up, spin);
        var tilting = spin - spinAboutUp;
        var away = Vector3.Dot(correction, tilting);
        if (away >= 0)
        {
            return;
        }

        var calm = status.NumWheelsOnGroundPercent * Scalar.Saturate(1 - Scalar.Min(tilting.SqrMagnitude(), 1) - away);
        var speed = CalculateForwardVelocityPercent(status, mechanicsData.Movement, body);
        calm += (1 - calm) * Scalar.Max(speed, MathF.Abs(control.Throttle));
        body.AngularVelocity = spin + ((spinAboutUp - spin) * calm);
    }

    private static Vector3 GroundPoint(in RaycastResult result) =>
        result.hasHitted ? result.raycastHit.Position : result.raycastInput.End;
}
