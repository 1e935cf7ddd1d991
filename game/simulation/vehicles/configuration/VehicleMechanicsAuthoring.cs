using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Makes an entity a vehicle that drives as its configurations say.</summary>
public sealed class VehicleMechanicsAuthoring : Authoring
{
    public MovementConfiguration movement = null!;
    public SuspensionConfiguration suspension = null!;
    public VehiclePhysicsModifiersCollection physicsModifiers = null!;

    /// <summary>The vertical gravity of the levels that it is made for: jumps reach their height there.</summary>
    public float currentGravity = VehicleMechanicsSystem.DefaultGravity;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (movement is null || suspension is null || physicsModifiers is null)
        {
            context.Fail("A vehicle needs a movement, a suspension and physicsModifiers.");
            return;
        }

        if (suspension.SuspensionPoints.Length == 0)
        {
            context.Fail($"'{suspension.Name}' has no supensionPoints, and without springs no vehicle can drive.");
            return;
        }

        entities.Add(entity, new VehicleMechanicsData
        {
            Suspension = suspension.ToComponentData(entity, entities),
            Movement = movement.ToComponentData(currentGravity),
            ModifiersId = new PhysicsModifiersId { Id = physicsModifiers.ToComponentData() },
        });
        VehicleMechanicsStatusUtils.Reset(out var status);
        entities.Add(entity, status);
        entities.Add<VehicleControl>(entity);

        // What other authoring of the same template says holds, whichever comes first.
        entities.Add<VehicleTypeIdentifier>(entity);
        entities.Add<VehiclePhysicsFreeze>(entity);
        entities.Add<InvisibleComponent>(entity);
        entities.Add<CollectorComponent>(entity);
        entities.Add<TeamComponent>(entity);
    }
}
