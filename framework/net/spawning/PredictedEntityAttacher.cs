using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

public abstract partial class HcNetEntitySpawnSystem<TEntity, TSpawnRequest, TSnapshot>
{
    /// <summary>A predicted entity that wants to be the one that a request asks for.</summary>
    internal readonly record struct PredictedEntityAttachRequest(Entity RequestingEntity, int SpawnIndex);

    /// <summary>All requests of the latest state, for predicted entities to find their own among them.</summary>
    public readonly ref struct PredictedEntityAttacher
    {
        private readonly ReadOnlySpan<TSpawnRequest> spawnRequests;
        private readonly List<PredictedEntityAttachRequest> attachRequests;

        internal PredictedEntityAttacher(ReadOnlySpan<TSpawnRequest> spawnRequests, List<PredictedEntityAttachRequest> attachRequests)
        {
            this.spawnRequests = spawnRequests;
            this.attachRequests = attachRequests;
        }

        public int SpawnCount => spawnRequests.Length;

        public ref readonly TSpawnRequest GetSpawnRequest(int index) => ref spawnRequests[index];

        /// <summary>Makes the predicted entity the one that the request asks for. False if that is another one already.</summary>
        public bool RequestAttachment(Entity entity, int spawnRequestIndex)
        {
            foreach (var earlier in attachRequests)
            {
                if (earlier.SpawnIndex == spawnRequestIndex)
                {
                    return false;
                }
            }

            attachRequests.Add(new PredictedEntityAttachRequest(entity, spawnRequestIndex));
            return true;
        }
    }
}
