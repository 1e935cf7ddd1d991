using System.Numerics;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Scenes;
using static Zell.Clankers.Presentation.EffectController;

namespace Zell.Clankers.Presentation;

/// <summary>Plays the effects that belong to nobody. Those that are asked for while there is none are lost.</summary>
public sealed class AutoManagedEffectsController : Behaviour
{
    private static readonly ConditionalWeakTable<Runtime, AutoManagedEffectsController> Loaded = [];

    private readonly EffectSpawnController effectSpawnController = new();

    private static EffectSpawnController? Effects => Loaded.TryGetValue(Runtime.Current, out var loaded) ? loaded.effectSpawnController : null;

    public static void SpawnEffect(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration) =>
        Effects?.SpawnEffect(template, parent, options, positionOffset, rotation, spawnDelay, effectDuration);

    public static void SpawnEffectAndBookmarkIt(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration,
        int bookmarkId) =>
        Effects?.SpawnEffectAndBookmarkIt(template, parent, options, positionOffset, rotation, spawnDelay, effectDuration, bookmarkId);

    public static void SpawnEffectAndAttachChildren(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration,
        SceneObject[] childrenToAttach,
        bool worldPositionStays) =>
        Effects?.SpawnEffectAndAttachChildren(
            template, parent, options, positionOffset, rotation, spawnDelay, effectDuration, childrenToAttach, worldPositionStays);

    protected override void OnStart() => Loaded.AddOrUpdate(Runtime.Current, this);

    protected override void OnUpdate() => effectSpawnController.UpdateEffects(Runtime.Current.Time.DeltaTime);

    /// <summary>A later one may have taken its place by now.</summary>
    protected override void OnDestroy()
    {
        effectSpawnController.StopAllEffects();
        if (Loaded.TryGetValue(Runtime.Current, out var loaded) && loaded == this)
        {
            Loaded.Remove(Runtime.Current);
        }
    }
}
