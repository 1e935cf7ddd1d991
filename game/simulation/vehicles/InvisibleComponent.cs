using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Whether a vehicle is hidden, as it is while it waits for its respawn.</summary>
public struct InvisibleComponent : IComponent
{
    public bool Value;
}

public sealed class InvisibleComponentAuthoring : Authoring
{
    public bool Value;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new InvisibleComponent { Value = Value });
}
