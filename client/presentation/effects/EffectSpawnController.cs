using System.Numerics;
using Zell.Engine.Scenes;
using static Zell.Clankers.Presentation.EffectController;

namespace Zell.Clankers.Presentation;

/// <summary>The effects of one owner. Those under a bookmark can be stopped together.</summary>
public sealed class EffectSpawnController
{
    private readonly List<EffectController> effectControllers = [];
    private readonly List<EffectController> effectsToRemove = [];
    private readonly Dictionary<int, List<EffectController>> bookmarks = [];
    private readonly List<int> bookmarksToRemove = [];

    public int Count => effectControllers.Count;

    /// <inheritdoc cref="EffectController(SceneObject, Transform?, AttachToParentOptions, Vector3, Quaternion, float, float)"/>
    public void SpawnEffect(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration)
    {
        if (template is not null)
        {
            effectControllers.Add(new EffectController(template, parent, options, positionOffset, rotation, spawnDelay, effectDuration));
        }
    }

    /// <inheritdoc cref="SpawnEffect"/>
    public void SpawnEffectAndBookmarkIt(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration,
        int bookmarkId)
    {
        if (template is not null)
        {
            SpawnEffect(template, parent, options, positionOffset, rotation, spawnDelay, effectDuration);
            SetBookmarkToLatestSpawnedEffect(bookmarkId);
        }
    }

    /// <summary>The children go with the effect, and end with it.</summary>
    /// <inheritdoc cref="SpawnEffect"/>
    public void SpawnEffectAndAttachChildren(
        SceneObject? template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration,
        SceneObject[] childrenToAttach,
        bool worldPositionStays)
    {
        if (template is not null)
        {
            SpawnEffect(template, parent, options, positionOffset, rotation, spawnDelay, effectDuration);
            AttachChildrenToLatestSpawnedEffect(childrenToAttach, worldPositionStays);
        }
    }

    public void SetBookmarkToLatestSpawnedEffect(int bookmarkId)
    {
        if (effectControllers.Count == 0)
        {
            return;
        }

        if (!bookmarks.TryGetValue(bookmarkId, out var marked))
        {
            bookmarks.Add(bookmarkId, marked = []);
        }

        if (!marked.Contains(effectControllers[^1]))
        {
            marked.Add(effectControllers[^1]);
        }
    }

    public void AttachChildrenToLatestSpawnedEffect(SceneObject[] children, bool worldPositionStays)
    {
        foreach (var child in effectControllers.Count > 0 ? children : [])
        {
            child.Transform.SetParent(effectControllers[^1].Instance?.Transform, worldPositionStays);
        }
    }

    public void StopBookmarkedEffects(int bookmarkId)
    {
        if (bookmarks.Remove(bookmarkId, out var marked))
        {
            foreach (var effect in marked)
            {
                effect.Stop();
                effectControllers.Remove(effect);
            }
        }
    }

    public void StopAllEffects()
    {
        foreach (var effect in effectControllers)
        {
            effect.Stop();
        }

        effectControllers.Clear();
    }

    /// <summary>Once a frame.</summary>
    public void UpdateEffects(float deltaTime)
    {
        if (effectControllers.Count == 0)
        {
            return;
        }

        foreach (var effect in effectControllers)
        {
            if (effect.Update(deltaTime))
            {
                effectsToRemove.Add(effect);
            }
        }

        foreach (var effect in effectsToRemove)
        {
            RemoveBookmarkedEffect(effect);
            effectControllers.Remove(effect);
        }

        foreach (var id in bookmarksToRemove)
        {
            bookmarks.Remove(id);
        }

        effectsToRemove.Clear();
        bookmarksToRemove.Clear();
    }

    private void RemoveBookmarkedEffect(EffectController effect)
    {
        foreach (var (id, marked) in bookmarks)
        {
            if (marked.Remove(effect) && marked.Count == 0)
            {
                bookmarksToRemove.Add(id);
            }
        }
    }
}
