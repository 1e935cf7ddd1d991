using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Asks a client to create an entity that the server has told of.</summary>
public interface IHcNetEntitySpawnRequest<TSnapshot> : IBufferElement where TSnapshot : unmanaged, IHcNetEntitySnapshotData
{
    int NetEntId { get; set; }

    /// <summary>The first state that the server sent of the entity.</summary>
    TSnapshot Snapshot { get; set; }
}

/// <summary>On a client: marks the entity that carries a buffer of spawn requests for each kind.</summary>
public struct HcNetEntitySpawnRequestEntity : IComponent;
