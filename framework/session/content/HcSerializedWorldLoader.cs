using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Loads baked entities into a world, and takes them out again when nobody needs them any more.</summary>
public sealed class HcSerializedWorldLoader<T>(World world) : HcAddressableLoader<T> where T : HcSerializedWorld
{
    private Entity[] loadedEntities = [];

    public override void Unload()
    {
        if (!world.IsDisposed)
        {
            world.Entities.Destroy(loadedEntities);
        }

        loadedEntities = [];
        base.Unload();
    }

    protected override void OnLoaded(T asset) => loadedEntities = asset.LoadIntoWorld(world);
}
