/*
 * Turns the authored fields into a load request and hands it to a new HcVisualPrefabState; the
 * type arguments pick the export system and the marker of the entities.
 */
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets content say which visual template a session gets.</summary>
public abstract class HcVisualPrefabStateFactory : HcSerializedSessionStateFactory
{
    public HcAddressableReference<SceneObject> prefab;

    public bool blockSimulationUntilLoaded;

    public int assetUsageMask;
}

/// <inheritdoc cref="HcVisualPrefabStateFactory"/>
public abstract class HcVisualPrefabStateFactory<TExportSystem, TEntity> : HcVisualPrefabStateFactory
    where TExportSystem : EntitySystem, IHcEntitySceneObjectExportSystem
    where TEntity : IComponent
{
    /// <summary>
    /// Each call makes its own state, so two of them share no load handle and no destroyed flag.
    /// </summary>
    public override IHcSessionState Create() =>
        new HcVisualPrefabState<TExportSystem, TEntity>(new HcAddressableLoadRequest(prefab, assetUsageMask, blockSimulationUntilLoaded));
}
