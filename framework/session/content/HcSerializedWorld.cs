using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Entities that the content build made from what authors wrote.</summary>
public abstract class HcSerializedWorld(ContentFile file)
{
    private readonly string source = file.Path;

    public byte[] SerializedData { get; } = file.ReadBytes();

    /// <summary>Adds the entities to a world, all of them or none, and returns them.</summary>
    public Entity[] LoadIntoWorld(World world) => SerializedData.Length == 0
        ? throw new ContentException($"{source} has no baked ecs data!")
        : Baking.Read(world.Entities, SerializedData, source);
}

/// <summary>The template of a vehicle, a coin or another thing that is spawned during a match.</summary>
public sealed class HcSerializedPrefab(ContentFile file) : HcSerializedWorld(file)
{
    public Hash128 PrefabAssetGuid { get; } = Hash128Utility.GuidToHash128(file.Location.Entry.Guid);
}

/// <summary>The entities of a level.</summary>
public sealed class HcSerializedSubScene(ContentFile file) : HcSerializedWorld(file);
