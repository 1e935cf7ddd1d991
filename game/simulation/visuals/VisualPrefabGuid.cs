using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Says by which template the entity is seen, where there is a picture.</summary>
public struct VisualPrefabGuid : IComponent
{
    public Hash128 guid;

    /// <summary>The identity of a visual template in the content; none if there is no such template.</summary>
    public static Hash128 Of(ContentAddress prefab)
    {
        var found = Runtime.Current.Content.LocateAll(prefab.Key, typeof(SceneObject));
        return found.Count == 0 ? default : Hash128Utility.GuidToHash128(found[0].Entry.Guid);
    }
}

public sealed class EntityToSceneObjectAuthoring : Authoring
{
    /// <summary>The template whose copy shows the entity.</summary>
    public HcAddressableReference<SceneObject> prefab;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        var guid = VisualPrefabGuid.Of(prefab);
        if (guid == default)
        {
            context.Fail($"There is no scene object '{prefab}'.");
        }

        entities.Add(entity, new VisualPrefabGuid { guid = guid });
    }
}
