using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// What a server does with the entity kinds of its game. <see cref="HcNetEntitySerializer"/> does it for any kinds.
/// </summary>
public interface IHcNetEntitySerializer
{
    /// <summary>The components that mark the kinds, in the order of the ids under which the kinds travel.</summary>
    IReadOnlyList<Type> EntityTypes { get; }

    HcNetEntityPriorityBufferClientMap PriorityBufferClientMap { get; }

    /// <summary>Called once, before anything else.</summary>
    void Initialize(World world, IHcNetDriverConfiguration driverConfiguration);

    /// <summary>Records the state of all replicated entities.</summary>
    void SerializeEntities(uint currentTick);

    /// <summary>Sends each client its snapshot of the state just recorded.</summary>
    void SendSnapshots(uint currentTick);

    /// <summary>Forgets what an entity was that is gone.</summary>
    void UnregisterEntitySnapshot(int netEntId);
}
