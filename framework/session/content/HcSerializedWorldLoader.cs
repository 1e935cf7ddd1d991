using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Loads baked entities into a world, and takes them out again when nobody needs them any more.</summary>
public abstract class HcSerializedWorldLoader<T>(World injectionWorld) : HcAddressableLoader<T> where T : HcSerializedWorld
{
    private Entity[] loadedEntities = [];

    public override void Unload()
    {
        if (!injectionWorld.IsDisposed)
        {
            injectionWorld.Entities.Destroy(loadedEntities);
        }

        loadedEntities = [];
        base.Unload();
    }

    protected override void OnLoaded(T asset) => loadedEntities = asset.LoadIntoWorld(injectionWorld);
}

public sealed class HcAddressablePrefabLoader(World injectionWorld) : HcSerializedWorldLoader<HcSerializedPrefab>(injectionWorld);

public sealed class HcAddressableSubSceneLoader(World injectionWorld) : HcSerializedWorldLoader<HcSerializedSubScene>(injectionWorld);
