using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets content say what is bound where.</summary>
/// <typeparam name="TInjected">What is bound.</typeparam>
/// <typeparam name="TContext">The type of the containers' names.</typeparam>
/// <typeparam name="TAsset">What is loaded.</typeparam>
public abstract class AddressableInjectorStateFactory<TInjected, TContext, TAsset> : HcSerializedSessionStateFactory
    where TInjected : class
    where TContext : struct, Enum
    where TAsset : class
{
    /// <summary>The name of the container.</summary>
    public TContext contextId;

    public HcAddressableReference<TAsset> assetToInject;

    public bool blockSimulationUntilLoaded;

    public int assetUsageMask;

    public override IHcSessionState Create() => new AddressableInjectorState<TInjected, TAsset>(
        contextId, new HcAddressableLoadRequest(assetToInject, assetUsageMask, blockSimulationUntilLoaded));
}

/// <summary>Binds a data asset.</summary>
public abstract class AddressableDataAssetInjectorStateFactory<T, TContext> : AddressableInjectorStateFactory<T, TContext, T>
    where T : DataAsset
    where TContext : struct, Enum;

/// <summary>Binds a behaviour of a template, not of a copy.</summary>
public abstract class AddressableComponentInjectorStateFactory<T, TContext> : AddressableInjectorStateFactory<T, TContext, SceneObject>
    where T : Behaviour
    where TContext : struct, Enum;
