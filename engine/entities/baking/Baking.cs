using Zell.Engine.Content;

namespace Zell.Engine.Entities;

/// <summary>
/// Keeps entities as text: an object per entity, a member per component. Entities are numbers in it, buffers arrays, and the
/// immutable objects that components refer to stand where they are used.
/// </summary>
public static class Baking
{
    /// <summary>The text of all entities, less the remains of destroyed ones.</summary>
    public static byte[] Write(EntityManager entities) => BakedText.Write(entities);

    /// <summary>Adds the entities of a text and returns them.</summary>
    /// <param name="entities">Where to add them; left as it was when the text is faulty.</param>
    /// <param name="text">What <see cref="Write"/> wrote.</param>
    /// <param name="source">What errors call the text, such as its file.</param>
    /// <exception cref="ContentException">The text is faulty. The message tells the source, the component and the member.</exception>
    public static Entity[] Read(EntityManager entities, ReadOnlySpan<byte> text, string source = "Baked text")
    {
        var baked = BakedText.Read(text, source);
        var staging = new EntityManager();
        var names = new Dictionary<Entity, Entity>();
        foreach (var entity in baked)
        {
            names.Add(entity.Name, staging.CreateWith(entity.Components));
        }

        staging.Rename(names);
        return entities.TakeAll(staging);
    }

    /// <summary>Moves all entities of another world here, references among them included, and returns them as they are known here.</summary>
    public static Entity[] MoveFrom(this EntityManager entities, EntityManager staging) => entities.TakeAll(staging);
}
