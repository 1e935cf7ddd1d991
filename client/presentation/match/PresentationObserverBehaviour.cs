using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Tells of the entity that is being looked at: once in each frame that simulated, and once a frame. It begins when the session has
/// loaded everything.
/// </summary>
public abstract class PresentationObserverBehaviour : Behaviour
{
    public HcEntitySceneObjectProviderBehaviour? observer;

    private uint lastSimulationTick;
    private bool cacheDone;

    protected IHcSession HalcyonSession => observer!.HalcyonSession!;

    protected World SimulationWorld => HalcyonSession.SimulationWorld;

    protected EntityManager EntityManager => HalcyonSession.EntityManager;

    protected PhysicsWorld PhysicsWorld => SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;

    protected override void OnLateUpdate()
    {
        if (observer.OrNull() is not { HalcyonSession.IsInitialised: true } watcher
            || !CacheAllSystems()
            || watcher.TargetEntity.entity.IsNull)
        {
            return;
        }

        var tick = HalcyonSession.GetTimeComponent().simulationTick;
        if (tick != lastSimulationTick)
        {
            lastSimulationTick = tick;
            OnSimulationTick(tick, EntityManager, watcher.TargetEntity);
        }

        OnUpdate(EntityManager, watcher.TargetEntity);
    }

    /// <summary>Finds the systems that the observer needs. Asked again each frame until they are all there.</summary>
    protected abstract bool CacheSystems(World simulationWorld);

    protected abstract void OnUpdate(EntityManager entityManager, HcEntitySceneObject targetEntity);

    /// <summary>Once in each frame that simulated, with the last tick.</summary>
    protected abstract void OnSimulationTick(uint simulationTick, EntityManager entityManager, HcEntitySceneObject targetEntity);

    private bool CacheAllSystems()
    {
        if (!cacheDone && HalcyonSession.AssetManager is { BlockSimulation: false, LoadingAssetTagMask: <= 0 })
        {
            cacheDone = SimulationWorld.Find<PhysicsBuildSystem>() is not null && CacheSystems(SimulationWorld);
        }

        return cacheDone;
    }
}
