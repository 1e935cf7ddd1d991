using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Marks an entity whose future a client computes ahead of the server.</summary>
public struct HcNetPredictedEntity : IComponent
{
    /// <summary>The tick of the newest state that the server sent of it.</summary>
    public uint latestReceivedTick;
}

/// <summary>Marks an entity whose body is put back to an earlier state when a client computes ticks anew.</summary>
public struct HcNetPredictedPhysicsState : IComponent;

/// <summary>Stands for a replicated entity that is part of a level. The marker is gone once the entity has its id.</summary>
public struct HcNetPreExistingEntity : IComponent
{
    public Entity netEntity;

    /// <summary>The same number for the same entity in the server's and the clients' copy of the level.</summary>
    public ulong uniqueHash;
}

/// <summary>On a client: an entity that appeared by prediction and that the server has yet to confirm.</summary>
public struct HcNetPredictedEntitySpawn : ICleanupComponent
{
    /// <summary>After so many ticks without a word from the server the entity was a mistake.</summary>
    public const int MaxLifeTime = 8;

    public uint spawnedTick;
}

/// <summary>On a client: an entity that the book-keeping knows, under its id or, while it is only predicted, under 0.</summary>
public struct HcNetDetectedEntity : ICleanupComponent
{
    public int netEntId;
}

/// <summary>On a server: an entity that the book-keeping knows.</summary>
public struct HcNetEntityServerStateComponent : ICleanupComponent
{
    public int netEntId;
}

/// <summary>On a client: marks the player entities that stand for other people.</summary>
public struct HcNetClientRemotePlayer : IComponent;
