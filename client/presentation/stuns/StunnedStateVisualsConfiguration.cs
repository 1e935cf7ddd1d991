using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>How a tool came to the delay of an effect.</summary>
public enum DelayOptions
{
    AutomaticGetPrevDuration = 0,
    SetItManually = 1,
}

/// <summary>How a tool came to the duration of an effect.</summary>
public enum DurationOptions
{
    GetAutomaticFromAnimation = 0,
    SetItManually = 1,
    Infinite = 2,
}

/// <summary>One effect that may be seen on a stunned vehicle.</summary>
[Authored]
public sealed class StunnedStateVisualEffectData
{
    public SceneObject? effectPrefab;

    public Vector3 positionOffset;

    /// <summary>In degrees.</summary>
    public Vector3 rotationOffset;

    public DelayOptions delayType = DelayOptions.SetItManually;

    /// <summary>In seconds.</summary>
    public float delay;

    public DurationOptions durationType = DurationOptions.SetItManually;

    /// <summary>In seconds; below zero as long as the stun lasts.</summary>
    public float duration;

    public Quaternion RotationOffset => Quaternion.FromEuler(rotationOffset);
}

/// <summary>How one kind of stun is seen: of each list, one effect is taken by chance.</summary>
public sealed class StunnedStateVisualsConfiguration : DataAsset
{
    private static readonly StunnedStateVisualEffectData EmptyEffect = new();

    public StunnedStateConfiguration stunnedStateLogic = null!;

    public StunnedStateVisualEffectData[] onStartEffects = [];

    /// <summary>They last as long as the stun.</summary>
    public StunnedStateVisualEffectData[] onUpdateEffects = [];

    public StunnedStateVisualEffectData[] onEndEffects = [];

    public StunnedStateVisualEffectData GetOnStartEffectData() => Choose(onStartEffects);

    public StunnedStateVisualEffectData GetOnUpdateEffectData() => Choose(onUpdateEffects);

    public StunnedStateVisualEffectData GetOnEndEffectData() => Choose(onEndEffects);

    private static StunnedStateVisualEffectData Choose(StunnedStateVisualEffectData[] effects) =>
        effects.Length == 0 ? EmptyEffect : effects[Random.Shared.Next(effects.Length)];
}

public sealed class StunnedStateLogicToVisualsCollection : DataAssetList<StunnedStateVisualsConfiguration>
{
    /// <summary>How the stun with that id is seen.</summary>
    public StunnedStateVisualsConfiguration? GetVisualsForConfigId(int configId) =>
        objectsList.Find(visuals => visuals.stunnedStateLogic.GetId() == configId);
}

/// <summary>Lets vehicles know how stuns are seen.</summary>
public sealed class StunnedStateLogicToVisualsCollectionInjectorFactory
    : AddressableDataAssetInjectorStateFactory<StunnedStateLogicToVisualsCollection, ContextId>;
