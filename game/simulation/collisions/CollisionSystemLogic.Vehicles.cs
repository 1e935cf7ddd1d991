/*
 * Turns one noted contact into a loss of speed, a push, a spin and a stun for a single vehicle;
 * the other one is left to its own call. The level set for the other's size gives a scale, the
 * angle at which the two meet gives a share, and their product weighs push, spin and stun. Speeds
 * and the other's rotation come from the contact, as they were before the step, while the effects
 * change the body's present velocities.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>Vehicles against each other: each suffers by the size of the other, and whoever rams suffers little.</summary>
public static partial class CollisionSystemLogic
{
    /// <summary>The share of the knock-back that even the ramming vehicle feels, for each level.</summary>
    private const float MaxRammingKnockBackReduction = 0.1f;

    private static void UpdateCollisionVsVehicle(
        ref VehicleCollisionStatus status, in CollidingVehicle vehicle, bool isStunned, bool isOtherStunned)
    {
        ref readonly var contact = ref status.AgainstVehicle;
        var up = vehicle.Mechanics.IsOnGround ? vehicle.Mechanics.GroundNormal : float3Ext.up;
        var direction = contact.DirToCollidedVehicle.ProjectOnPlane(up);
        var level = CollisionDataUtils.GetKnockBackLevelAgainst(vehicle.Data, contact.OtherVehicleSize);
        var scale = CollisionDataUtils.GetKnockBackScale(vehicle.Data.KnockBackVsVehicle, level);
        var ramming = CalculateRammingPercent(contact, direction, up, isStunned, isOtherStunned);
        var share = CalculateRammingKnockBackReductionAgainstVehicle(ramming, scale, isStunned, isOtherStunned);

        // The loss must be measured before the push alters the velocity, and the spin must follow
        // it, since it replaces the angular velocity that the loss only damps. A stun set here
        // also makes UpdateCollision skip a wall touched in the same tick.
        ApplySpeedReduction(vehicle, contact, direction, up, share);
        ApplyKnockBackForce(vehicle, contact, direction, up, level, scale * share);
        ApplyKnockBackSpin(vehicle, contact, direction, scale * share);
        AddCollisionStun(ref status, vehicle.Data, scale * share);
    }

    /// <summary>From 0, when the other one faces this vehicle, to 1, when this one meets its side or back.</summary>
    private static float CalculateRammingPercent(
        in CollisionAgainstVehicle contact, Vector3 direction, Vector3 up, bool isStunned, bool isOtherStunned)
    {
        var otherForward = contact.OtherVehicleRotation.Forward().ProjectOnPlane(up);
        // On level ground the first product is 1. If the other's nose points straight here, 1 - 1
        // leaves 0; at 60 degrees off, 1 - 0.5 leaves 0.5; side on, 1 - 0 leaves 1.
        var mine = isStunned ? 0 : Scalar.Max(0, Vector3.Dot(direction, contact.DirToCollidedVehicle));
        var theirs = isOtherStunned ? 0 : Scalar.Max(0, -Vector3.Dot(otherForward, contact.DirToCollidedVehicle));
        return Scalar.Max(0, mine - theirs);
    }

    /// <summary>The share of the effects that is left for a vehicle that rams.</summary>
    private static float CalculateRammingKnockBackReductionAgainstVehicle(
        float ramming, float scale, bool isStunned, bool isOtherStunned)
    {
        var least = MaxRammingKnockBackReduction * scale;
        if (!isStunned && isOtherStunned)
        {
            // With a LevelMultiplier of 1, Level3 has a scale of 2, so this lowers 0.2 to 0.1; for
            // Level2 it lowers 0.1 to 0.
            least = Scalar.Max(0, least - MaxRammingKnockBackReduction);
        }

        return Scalar.Max(1 - ramming, least);
    }

    private static void ApplySpeedReduction(
        in CollidingVehicle vehicle, in CollisionAgainstVehicle contact, Vector3 direction, Vector3 up, float share)
    {
        // Level3 gives 2 / 4, so at a full share a speed of 20 towards the other one drops to 10.
        var loss = CollisionDataUtils.GetSpeedReductionScaleAgainst(vehicle.Data, contact.OtherVehicleSize) * share;
        var velocity = vehicle.Body.LinearVelocity;
        var spin = vehicle.Body.AngularVelocity;
        var towards = Scalar.Max(0, Vector3.Dot(direction, velocity));
        var falling = Scalar.Min(0, velocity.Y);
        vehicle.Body.LinearVelocity = velocity - (direction * (towards * loss)) - (up * falling);
        vehicle.Body.AngularVelocity = spin * (1 - loss);
    }

    private static void ApplyKnockBackForce(
        in CollidingVehicle vehicle,
        in CollisionAgainstVehicle contact,
        Vector3 direction,
        Vector3 up,
        KnockBackLevels level,
        float strength)
    {
        ref readonly var knockBack = ref vehicle.Data.KnockBackVsVehicle;
        var maxSpeed = vehicle.Movement.MaxSpeed;
        var speed = Scalar.Max(MathF.Abs(contact.OtherVehicleSpeed), MathF.Abs(contact.MySpeed));
        // Half the top speed already counts in full: of a top speed of 20, 5 gives 0.5 and 10
        // gives 1.
        var percent = Scalar.Saturate(speed / (0.5f * maxSpeed));
        var push = (-direction * (CollisionDataUtils.GetPushBackForce(knockBack, percent) * strength))
            + (up * (CollisionDataUtils.GetPushUpForce(knockBack, percent) * strength * vehicle.GravityScale));

        // Whoever is hit harder than he hits is pushed out of the other's way, not along it.
        if (contact.OtherVehicleKnockBackAgainstMe < level && Vector3.Dot(-direction, contact.OtherVehicleRotation.Forward()) > 0)
        {
            // 1 to the right of the other's nose, -1 to its left. The angle grows with the other's
            // speed and is 0 if that one was moving away, as its speed is then negative.
            var side = Vector3.Dot(-direction, contact.OtherVehicleRotation.Right()) > 0 ? 1 : -1;
            push = RotateAboutVertical(push, knockBack.SideForceAngle * side * Scalar.Saturate(contact.OtherVehicleSpeed / maxSpeed));
        }

        vehicle.Body.LinearVelocity += push;
    }

    /// <summary>Turns a vehicle away from the one in front of it.</summary>
    private static void ApplyKnockBackSpin(
        in CollidingVehicle vehicle, in CollisionAgainstVehicle contact, Vector3 direction, float strength)
    {
        var rotation = vehicle.Body.Rotation;
        direction = direction.ProjectOnPlane(float3Ext.up);
        if (strength <= 0 || Vector3.Dot(direction, rotation.Forward()) <= 0)
        {
            return;
        }

        var percent = Scalar.Saturate((direction * contact.MySpeed).Magnitude() / vehicle.Movement.MaxSpeed);
        var side = Vector3.Dot(direction, rotation.Right()) > 0 ? -1 : 1;
        // Spin multiplies this by the angle left to turn, which is about 3.14 with the other one
        // dead ahead.
        Spin(vehicle, -direction, side * CollisionDataUtils.GetAngularVelocity(vehicle.Data.KnockBackVsVehicle, percent) * strength);
    }
}
