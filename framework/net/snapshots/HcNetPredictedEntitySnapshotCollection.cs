using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Histories that a client keeps of its own entities, whether the server knows them yet or not.</summary>
public sealed class HcNetPredictedEntitySnapshotCollection<TSnapshot>(int capacity) : HcNetSnapshotHistories<Entity, TSnapshot>(capacity)
    where TSnapshot : unmanaged, IHcNetSnapshot
{
    public int AddEntity(Entity entity) => Add(entity);

    public bool RemoveEntity(Entity entity) => Remove(entity, out _);
}
