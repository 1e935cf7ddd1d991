using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a volume that changes how the vehicles in it drive.</summary>
public struct TriggerData : IComponent
{
    public bool TargetHasToBeOnGround;

    /// <summary>The modifiers that the vehicles get, as bits.</summary>
    public uint PhysicsModifierToSet;
}

public sealed class TriggerDataAuthoring : Authoring
{
    public bool requireVehicleOnGround = true;
    public bool setModifierId = true;
    public VehiclePhysicsModifiersId modifierId;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) => entities.Add(entity, new TriggerData
    {
        TargetHasToBeOnGround = requireVehicleOnGround,
        PhysicsModifierToSet = setModifierId ? VehiclePhysicsModifiersTable.GetIdMask((int)modifierId) : 0,
    });
}
