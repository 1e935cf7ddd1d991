using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Whether the vehicle's body is out of play: nothing moves it and nothing touches it.</summary>
public struct VehiclePhysicsFreeze : IComponent
{
    public bool Value;
}

public sealed class VehiclePhysicsFreezeAuthoring : Authoring
{
    public bool Value;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new VehiclePhysicsFreeze { Value = Value });
}
