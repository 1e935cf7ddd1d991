using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Numbers the replicated entities of a level. Server and clients have the same level, so they need no word about it.</summary>
internal static class HcNetPlacedEntities
{
    /// <summary>Gives them the ids from 1 on, in the order of their hashes, and returns them in that order.</summary>
    internal static Entity[] Number(EntityManager entities)
    {
        var markers = entities.Query<HcNetPreExistingEntity>();
        var placed = markers.ToArray()
            .Select(marker => entities.Read<HcNetPreExistingEntity>(marker))
            .OrderBy(marker => marker.uniqueHash)
            .Select(marker => marker.netEntity)
            .ToArray();
        for (var index = 0; index < placed.Length; index++)
        {
            entities.Write<HcNetEntity>(placed[index]) = new HcNetEntity(index + 1);
        }

        entities.Destroy(markers);
        return placed;
    }
}
