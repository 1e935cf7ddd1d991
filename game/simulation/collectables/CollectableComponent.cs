using System.Numerics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Lets vehicles collect a thing, such as a coin.</summary>
public struct CollectableComponent : IComponent
{
    /// <summary>A collector as near as that can take it.</summary>
    public float collectionDistance;

    public CollectableState state;

    /// <summary>Who carries it, or the drop zone that received it.</summary>
    public HcNetEntityReference collectorEntity;

    /// <summary>The seconds left in the states that end by themselves.</summary>
    public float timer;

    /// <summary>The velocity with which it will be thrown off.</summary>
    public Vector3 pushForce;
}

public enum CollectableState
{
    /// <summary>Free to be taken.</summary>
    Idle = 0,
    Collected = 1,

    /// <summary>Dropped in this tick, and about to be thrown off.</summary>
    StartDrop = 2,

    /// <summary>Nobody can take it yet.</summary>
    Dropped = 3,

    /// <summary>Delivered, and soon gone.</summary>
    Deposited = 4,
}

public sealed class CollectableAuthoring : Authoring
{
    public float CollectionDistance = 6;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new CollectableComponent { collectionDistance = CollectionDistance });
}
