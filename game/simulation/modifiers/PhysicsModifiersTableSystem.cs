using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Keeps the modifier table of a match for the rules that look into it. It does nothing by itself.</summary>
[UpdateIn<SimulationGroup>]
public sealed class PhysicsModifiersTableSystem(World world) : EntitySystem(world)
{
    private PhysicsModifiersTable? table;

    public PhysicsModifiersTable PhysicsModifiersTable =>
        table ?? throw new InvalidOperationException($"{World} has no table of physics modifiers yet.");

    public void BuildTable(VehiclePhysicsModifiersTable physicsModifiersTable)
    {
        // A table that can't be built must not leave an older one in force.
        table = null;
        table = new PhysicsModifiersTable(physicsModifiersTable);
    }

    protected override void OnUpdate()
    {
    }
}
