using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>What makes this vehicle drive unlike others. It never changes during a match.</summary>
public struct VehicleMechanicsData : IComponent
{
    public MovementData Movement;
    public SuspensionData Suspension;
    public PhysicsModifiersId ModifiersId;
}

/// <summary>Names the <see cref="VehiclePhysicsModifiersCollection"/> of a vehicle.</summary>
public struct PhysicsModifiersId
{
    public int Id;
}
