namespace Zell.Clankers.Simulation;

/// <summary>
/// A kind of ground or zone that changes how vehicles drive: the number of a bit in a vehicle's set of modifiers.
/// What each of them does is up to the vehicle's <see cref="VehiclePhysicsModifiersCollection"/>.
/// </summary>
public enum VehiclePhysicsModifiersId
{
    PhysicsModifiersId0,
    PhysicsModifiersId1,
    PhysicsModifiersId2,
    PhysicsModifiersId3,
    PhysicsModifiersId4,
    PhysicsModifiersId5,
    PhysicsModifiersId6,
    PhysicsModifiersId7,
    PhysicsModifiersId8,
    PhysicsModifiersId9,
    PhysicsModifiersId10,
    PhysicsModifiersId11,
    PhysicsModifiersId12,
    PhysicsModifiersId13,
    PhysicsModifiersId14,
    PhysicsModifiersId15,
    PhysicsModifiersId16,
    PhysicsModifiersId17,
    PhysicsModifiersId18,
    PhysicsModifiersId19,
    PhysicsModifiersId20,
    PhysicsModifiersId21,
    PhysicsModifiersId22,
    PhysicsModifiersId23,
    PhysicsModifiersId24,
    PhysicsModifiersId25,
    PhysicsModifiersId26,
    PhysicsModifiersId27,
    PhysicsModifiersId28,
    PhysicsModifiersId29,
    PhysicsModifiersId30,
    PhysicsModifiersId31,
}
