using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>What everybody can see of a vehicle, and what its own driver knows besides.</summary>
public struct VehicleTrait
{
    public Entity entity;
    public Vector3 position;
    public TeamComponent.Team team;
    public int collectablesCapacity;
    public int collectablesCount;

    /// <summary>From 0 to 1. Of others nobody sees more than whether it is 0.</summary>
    public float health;

    public bool stunned;

    /// <summary>What its gadget aims at.</summary>
    public Entity target;

    /// <summary>How far its gadget is ready, from 0 to 1. Of others nobody sees it.</summary>
    public float gauge;
}

public struct DropZoneTrait
{
    public Entity entity;
    public Vector3 position;
    public TeamComponent.Team team;
    public float collectionDistance;

    /// <summary>The coins that have been brought there.</summary>
    public int collectablesCount;
}

public struct CollectableTrait
{
    public Entity entity;
    public Vector3 position;
    public float collectionDistance;
    public CollectableState state;
}
