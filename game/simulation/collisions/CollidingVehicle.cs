using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What the effect of a collision depends on besides the contact itself.</summary>
/// <param name="body">The vehicle's body.</param>
/// <param name="data">How the vehicle fares in collisions.</param>
/// <param name="mechanicsStatus">What it is doing.</param>
/// <param name="mechanicsData">How it drives.</param>
/// <param name="control">What its driver wants.</param>
/// <param name="gravityScale">Gravity as a multiple of the one that vehicles are made for.</param>
/// <param name="deltaTime">The length of the tick.</param>
public readonly ref struct CollidingVehicle(
    Body body,
    ref readonly VehicleCollisionData data,
    ref readonly VehicleMechanicsStatus mechanicsStatus,
    ref readonly VehicleMechanicsData mechanicsData,
    ref readonly VehicleControl control,
    float gravityScale,
    float deltaTime)
{
    public readonly ref readonly VehicleCollisionData Data = ref data;
    public readonly ref readonly VehicleMechanicsStatus Mechanics = ref mechanicsStatus;
    public readonly ref readonly MovementData Movement = ref mechanicsData.Movement;
    public readonly ref readonly VehicleControl Control = ref control;

    public Body Body => body;

    public float GravityScale => gravityScale;

    public float DeltaTime => deltaTime;
}
