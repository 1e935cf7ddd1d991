using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using static Zell.Clankers.Presentation.EffectController;

namespace Zell.Clankers.Presentation;

/// <summary>Lets an effect play when something happens to its object. It outlives the object unless it hangs there.</summary>
public sealed class AutoMangedEffectSpawner : Behaviour
{
    public SpawnEvent spawnEvent;

    public SceneObject? effectPrefab;

    public Vector3 offset;

    /// <summary>In degrees.</summary>
    public Vector3 rotationOffset;

    /// <summary>In seconds, as the duration.</summary>
    public float delay;

    public float duration = 1;

    public Transform? parent;

    public ParentUsage parentUsage;

    public AttachToParentOptions attachToParentOptions = AttachToParentOptions.ResetTransform;

    public SceneObject[] childrenToAttach = [];

    public enum SpawnEvent
    {
        AtStart = 0,
        WhenEnabled = 1,
        WhenDisabled = 2,
        AtDestruction = 3,

        /// <summary>Somebody else calls <see cref="SpawnEffect"/>.</summary>
        Custom = 4,
    }

    public enum ParentUsage
    {
        AttachToParent = 0,

        /// <summary>It stays in the world where the parent is now.</summary>
        UseParentTransformAsPlacer = 1,
    }

    public Transform? ParentToAttachTo => parentUsage == ParentUsage.AttachToParent ? parent : null;

    public bool ShowAttachOptions => ParentToAttachTo is not null;

    public void SpawnEffect()
    {
        var (position, rotation) = (offset, Quaternion.FromEuler(rotationOffset));
        if (parentUsage == ParentUsage.UseParentTransformAsPlacer && parent is not null)
        {
            position = parent.Position + Vector3.Transform(offset, parent.Rotation);
            rotation = parent.Rotation * rotation;
        }

        AutoManagedEffectsController.SpawnEffectAndAttachChildren(
            effectPrefab, ParentToAttachTo, attachToParentOptions, position, rotation, delay, duration, childrenToAttach, worldPositionStays: true);
    }

    protected override void OnStart() => SpawnAt(SpawnEvent.AtStart);

    protected override void OnEnable() => SpawnAt(SpawnEvent.WhenEnabled);

    protected override void OnDisable() => SpawnAt(SpawnEvent.WhenDisabled);

    protected override void OnDestroy() => SpawnAt(SpawnEvent.AtDestruction);

    private void SpawnAt(SpawnEvent now)
    {
        if (spawnEvent == now)
        {
            SpawnEffect();
        }
    }
}
