using System.Runtime.InteropServices;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>A list of values for each of some entities, filled anew in every tick. It keeps its memory when it is cleared.</summary>
public sealed class EntityLists<T>
{
    private readonly Dictionary<Entity, int> places = [];
    private readonly List<List<T>> lists = [];

    /// <summary>The entities in the order in which they came.</summary>
    private readonly List<Entity> entities = [];

    public ReadOnlySpan<Entity> Entities => CollectionsMarshal.AsSpan(entities);

    /// <summary>The entity's values in the order in which they were added; none for an entity that is not here.</summary>
    public ReadOnlySpan<T> this[Entity entity] =>
        places.TryGetValue(entity, out var place) ? CollectionsMarshal.AsSpan(lists[place]) : [];

    public void Add(Entity entity, in T value)
    {
        if (!places.TryGetValue(entity, out var place))
        {
            place = entities.Count;
            places.Add(entity, place);
            entities.Add(entity);
            if (place == lists.Count)
            {
                lists.Add([]);
            }
        }

        lists[place].Add(value);
    }

    public void Clear()
    {
        for (var place = 0; place < entities.Count; place++)
        {
            lists[place].Clear();
        }

        places.Clear();
        entities.Clear();
    }
}
