using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>One effect from the moment it was ordered to its end.</summary>
public sealed class EffectController
{
    private SceneObject? instance;
    private float duration;
    private float delay;

    /// <param name="template">What is shown.</param>
    /// <param name="parent">What it hangs below; without one it stands in the world.</param>
    /// <param name="options">What its place in the template means.</param>
    /// <param name="positionOffset">Added to its place.</param>
    /// <param name="rotation">Added to its turn.</param>
    /// <param name="spawnDelay">The seconds until it is seen.</param>
    /// <param name="effectDuration">The seconds that it is seen; below zero until it is stopped.</param>
    public EffectController(
        SceneObject template,
        Transform? parent,
        AttachToParentOptions options,
        Vector3 positionOffset,
        Quaternion rotation,
        float spawnDelay,
        float effectDuration)
    {
        (duration, delay) = (effectDuration, spawnDelay);
        instance = SceneObject.Instantiate(template, parent?.Owner, options == AttachToParentOptions.KeepWorldPosition);
        var place = instance.Transform;
        if (options == AttachToParentOptions.ResetTransform)
        {
            (place.LocalPosition, place.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        }

        place.LocalPosition += positionOffset;
        place.LocalRotation *= rotation;
        instance.SetActive(delay <= 0);
    }

    public enum AttachToParentOptions
    {
        KeepWorldPosition = 0,
        UsePrefabPositionAsOffset = 1,
        ResetTransform = 2,
    }

    public SceneObject? Instance => instance.OrNull();

    /// <summary>Lets time pass; true once the effect is over.</summary>
    public bool Update(float deltaTime)
    {
        delay -= deltaTime;
        if (delay > 0)
        {
            return false;
        }

        if (Instance is { IsActive: false } waiting)
        {
            waiting.SetActive(true);
            return false;
        }

        if (duration < 0)
        {
            return false;
        }

        duration -= deltaTime;
        if (duration > 0)
        {
            return false;
        }

        Stop();
        return true;
    }

    public void Stop()
    {
        Instance?.Destroy();
        instance = null;
    }
}
