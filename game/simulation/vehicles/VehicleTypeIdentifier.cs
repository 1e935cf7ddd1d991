using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Which of the match's vehicle types a vehicle is: types count from 0.</summary>
public struct VehicleTypeIdentifier : IComponent
{
    public int Value;
}

public sealed class VehicleTypeIdentifierAuthoring : Authoring
{
    public int Value;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new VehicleTypeIdentifier { Value = Value });
}
