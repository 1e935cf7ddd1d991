using System.Numerics;

namespace Zell.Clankers.Simulation;

/// <summary>What is the same for all vehicles in a tick.</summary>
public readonly struct VehicleMechanicsTick
{
    /// <summary>Of length 1, or zero where nothing pulls.</summary>
    public required Vector3 GravityDir { get; init; }

    public required float GravityLength { get; init; }

    /// <summary>Gravity as a multiple of the one that vehicles are made for.</summary>
    public required float GravityScale { get; init; }

    public required StunnedStatesTable StunnedStatesTable { get; init; }

    public required PhysicsModifiersTable PhysicsModifiersTable { get; init; }

    public required float DeltaTime { get; init; }
}
