using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Lets a vehicle carry coins.</summary>
public struct CollectorComponent : IComponent
{
    /// <summary>The coins that it carries.</summary>
    public int collectablesCount;

    public bool canCollect;

    /// <summary>Where it drops them, in its own space.</summary>
    public Vector3 collectableDropOffset;
}

public sealed class CollectorAuthoring : Authoring
{
    public Vector3 collectableDropOffset = new(-1.5f, 1.5f, 0);

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new CollectorComponent { collectableDropOffset = collectableDropOffset });
}
