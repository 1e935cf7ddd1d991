/*
 * Compares two successive statuses of a vehicle and raises events on the changes between them.
 * ProcessNextVehicleStatus moves the newer pair into the older and stores the new one, then checks
 * for collisions and after that for a landing. The public properties read the same stored pair, so
 * their answers hold until the next call, and handlers see the tick that raised the event.
 */
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Tells when a vehicle hits something hard enough to be stunned, and when it lands after a long flight. It is fed once a tick.
/// </summary>
public sealed class VehicleCollisionEventDispatcher(
    VehicleMechanicsStatus mechanicsStatus = default,
    VehicleCollisionStatus collisionStatus = default)
{
    private const float MinAirTimerToRiseLandEvent = 1;
    private const float MinStunTimeToConsiderStunned = 0.05f;

    /// <summary>
    /// Both sides start out equal, so no property reports a fresh collision before the first tick
    /// is fed.
    /// </summary>
    private VehicleMechanicsStatus prevMechanicsStatus = mechanicsStatus;
    private VehicleMechanicsStatus nextMechanicsStatus = mechanicsStatus;
    private VehicleCollisionStatus prevCollisionStatus = collisionStatus;
    private VehicleCollisionStatus nextCollisionStatus = collisionStatus;

    /// <summary>With the seconds in the air.</summary>
    public event Action<float>? OnLand;

    public event Action? OnCollision;

    public bool WasStunnedByCollision => prevCollisionStatus.StunTimer >= MinStunTimeToConsiderStunned;

    public bool IsStunnedByCollision => nextCollisionStatus.StunTimer >= MinStunTimeToConsiderStunned;

    /// <summary>
    /// The stun has to cross the threshold between the two statuses: 0.04 to 0.3 counts, 0.05 to
    /// 0.3 does not.
    /// </summary>
    public bool HasCollidedAgainstEnvironment => IsStunnedByCollision && !WasStunnedByCollision
        && nextCollisionStatus.AgainstEnvironment.HasResolvedCollision && !prevCollisionStatus.AgainstEnvironment.HasResolvedCollision;

    /// <summary>
    /// Here the vehicle that was hit is compared, so one already resolved in the status before
    /// doesn't count again.
    /// </summary>
    public bool HasCollidedAgainstVehicle => IsStunnedByCollision && !WasStunnedByCollision
        && nextCollisionStatus.AgainstVehicle.HasResolvedCollision
        && prevCollisionStatus.AgainstVehicle.ResolvedVehicleEntity != nextCollisionStatus.AgainstVehicle.ResolvedVehicleEntity;

    public void ProcessNextVehicleStatus(in VehicleMechanicsStatus nextMechanics, in VehicleCollisionStatus nextCollision)
    {
        (prevMechanicsStatus, nextMechanicsStatus) = (nextMechanicsStatus, nextMechanics);
        (prevCollisionStatus, nextCollisionStatus) = (nextCollisionStatus, nextCollision);
        UpdateCollisionDetection();
        UpdateLandDetection();
    }

    private void UpdateCollisionDetection()
    {
        // A tick that hits both a vehicle and the surroundings raises the event once.
        if (HasCollidedAgainstEnvironment || HasCollidedAgainstVehicle)
        {
            OnCollision?.Invoke();
        }
    }

    private void UpdateLandDetection()
    {
        // The flight time comes from the last status in the air. A timer of 1.4 is reported, one
        // of exactly 1 is not.
        if (!prevMechanicsStatus.IsOnGround && nextMechanicsStatus.IsOnGround && prevMechanicsStatus.AirTimer > MinAirTimerToRiseLandEvent)
        {
            OnLand?.Invoke(prevMechanicsStatus.AirTimer);
        }
    }
}
