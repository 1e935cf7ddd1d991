/*
 * Pairs each request that still lacks an entity with the one a client creates for it.
 * SpawnRequested lists the indices of all requests, takes out those that predicted entities have
 * claimed, and hands over the rest, so that OnClientSpawn can count from 0 to SpawnCount - 1
 * without minding the gaps.
 */
using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

public abstract partial class HcNetEntitySpawnSystem<TEntity, TSpawnRequest, TSnapshot>
{
    /// <summary>The requests that still need an entity.</summary>
    public readonly ref struct NetEntityClientSpawnRegistrar
    {
        private readonly ReadOnlySpan<TSpawnRequest> spawnRequests;
        private readonly ReadOnlySpan<int> availableIndices;

        internal NetEntityClientSpawnRegistrar(ReadOnlySpan<TSpawnRequest> spawnRequests, ReadOnlySpan<int> availableIndices)
        {
            this.spawnRequests = spawnRequests;
            this.availableIndices = availableIndices;
        }

        public int SpawnCount => availableIndices.Length;

        /// <summary>
        /// The index counts open requests, not all of them: with open indices 0 and 2, index 1
        /// gives request 2.
        /// </summary>
        public ref readonly TSpawnRequest GetSpawnRequest(int index) => ref spawnRequests[availableIndices[index]];

        /// <summary>Records that the new entity is the one that the request asks for.</summary>
        public void RegisterNetEntity(Commands commands, int index, Entity entity) =>
            HcNetUtility.RegisterClientNetEntity(commands, entity, GetSpawnRequest(index).NetEntId);
    }
}
