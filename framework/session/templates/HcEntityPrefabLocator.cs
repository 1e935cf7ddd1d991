using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Carried by the marker of each kind of entity: it says which template the entity was made from.</summary>
public interface IHcEntityPrefabReference
{
    Hash128 PrefabGuid { get; set; }
}

/// <summary>Finds the templates of one kind of entity in a world.</summary>
public sealed class HcEntityPrefabLocator<T>(EntityManager entities) where T : struct, IComponent, IHcEntityPrefabReference
{
    /// <summary>All templates of the kind.</summary>
    public Query PrefabQuery { get; } = entities.Query<T, Template>();

    /// <summary>Any template of the kind, or the null entity.</summary>
    public Entity GetFirstPrefabEntity() => PrefabQuery.First;

    public Entity[] GetAllPrefabEntities() => PrefabQuery.ToArray();

    /// <summary>The template of that identity, or the null entity.</summary>
    public Entity FindPrefabEntity(Hash128 prefabGuid)
    {
        foreach (var prefab in PrefabQuery)
        {
            if (prefab.Read<T>().PrefabGuid == prefabGuid)
            {
                return prefab.Entity;
            }
        }

        return Entity.Null;
    }

    /// <summary>
    /// Numbers the templates of the kind. Peers with the same templates get the same numbers, in whatever order they loaded them.
    /// </summary>
    public HcEntityPrefabMappings BuildIndexGuidEntityMappings()
    {
        var prefabs = new List<(Hash128 Guid, Entity Entity)>();
        foreach (var prefab in PrefabQuery)
        {
            prefabs.Add((prefab.Read<T>().PrefabGuid, prefab.Entity));
        }

        var mappings = new HcEntityPrefabMappings([], []);
        foreach (var (index, prefab) in prefabs.OrderBy(prefab => prefab.Guid.ShortHash).Index())
        {
            mappings.IndexToEntityMap[index] = prefab.Entity;
            mappings.GuidToIndexMap[prefab.Guid] = index;
        }

        return mappings;
    }

    /// <summary>Finds the templates of numbers that were given before. A number whose template is not there is left out.</summary>
    public HcEntityPrefabMappings BuildIndexGuidEntityMappings(Dictionary<Hash128, int> guidToIndexMap)
    {
        var mappings = new HcEntityPrefabMappings([], guidToIndexMap);
        foreach (var prefab in PrefabQuery)
        {
            if (guidToIndexMap.TryGetValue(prefab.Read<T>().PrefabGuid, out var index))
            {
                mappings.IndexToEntityMap[index] = prefab.Entity;
            }
        }

        return mappings;
    }
}

/// <summary>The numbers by which peers name the templates of one kind of entity.</summary>
public sealed record HcEntityPrefabMappings(Dictionary<int, Entity> IndexToEntityMap, Dictionary<Hash128, int> GuidToIndexMap);
