/*
 * Applies one push to a body, as ImpulseSystem asks for each queued request. The distance from the
 * origin sets the strength, and the mix of offset and direction sets the frame in which the forces
 * are turned. The body's old speed is scaled down before the push is added, so the push itself is
 * not reduced.
 */
using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

public static class ImpulseRequestLogic
{
    public static void ProcessImpulse(in ImpulseRequest request, Body body)
    {
        var impulse = request.data;
        var offset = body.Position - request.origin;
        var strength = GetStrength(offset.Magnitude(), impulse.Range);
        if (impulse.IgnoreMass)
        {
            strength *= body.Mass;
        }

        var way = offset + ((request.direction - offset) * impulse.PositionalVsInertialDirection);
        // Dropping the height keeps the frame level, so the force's y still points straight up.
        var frame = Quaternion.LookRotationSafe(way with { Y = 0 }, float3Ext.up);
        body.LinearVelocity = body.LinearVelocity * impulse.CancelInertiaPercent;
        body.Push(Vector3.Transform(impulse.Force, frame) * strength);
        body.Turn(Vector3.Transform(impulse.AngularForce, frame) * strength);
    }

    /// <summary>From 1 near the origin down to 0; 0 everywhere for a range that has no length.</summary>
    public static float GetStrength(float distance, Vector2 range) => 1 - Scalar.Saturate((distance - range.X) / (range.Y - range.X));
}
