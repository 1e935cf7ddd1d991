using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Keeps the modifier table of a match for the rules that look into it.</summary>
[UpdateIn<SimulationGroup>]
public sealed class PhysicsModifiersTableSystem(World world) : EntitySystem(world)
{
    private readonly Query vehicleTemplates = world.Query<VehicleMechanicsData, VehicleEntity, Template>();
    private PhysicsModifiersTable? table;

    public PhysicsModifiersTable PhysicsModifiersTable =>
        table ?? throw new InvalidOperationException($"{World} has no table of physics modifiers yet.");

    public void BuildTable(VehiclePhysicsModifiersTable physicsModifiersTable)
    {
        // A table that can't be built must not leave an older one in force.
        table = null;
        table = new PhysicsModifiersTable(physicsModifiersTable);
    }

    /// <summary>The templates have been loaded: now is the time to say what is wrong with them.</summary>
    protected override void OnStartRunning()
    {
        foreach (var vehicle in vehicleTemplates)
        {
            if (!PhysicsModifiersTable.Contains(vehicle.Read<VehicleMechanicsData>().ModifiersId.Id))
            {
                var guid = vehicle.Read<VehicleEntity>().PrefabGuid;
                EngineLog.Warning($"The modifiers of vehicle {guid} are not in the match's table. It drives with the first ones there.");
            }
        }
    }

    protected override void OnUpdate()
    {
    }
}
