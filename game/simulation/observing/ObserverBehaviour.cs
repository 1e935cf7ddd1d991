using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Watches one entity from within the scene: once in each frame that simulated, and once a frame. It waits until the session has
/// loaded everything.
/// </summary>
/// <typeparam name="TTarget">What an observer knows of the entity.</typeparam>
public abstract class ObserverBehaviour<TTarget> : Behaviour
{
    private uint lastSimulationTick;
    private bool cacheDone;

    protected IHcSession HalcyonSession => WatchedSession!;

    protected World SimulationWorld => HalcyonSession.SimulationWorld;

    protected EntityManager EntityManager => HalcyonSession.EntityManager;

    protected PhysicsWorld PhysicsWorld => SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;

    protected abstract IHcSession? WatchedSession { get; }

    protected abstract Entity WatchedEntity { get; }

    protected abstract TTarget WatchedTarget { get; }

    protected override void OnLateUpdate()
    {
        if (WatchedSession is not { IsInitialised: true } || !CacheAllSystems() || WatchedEntity.IsNull)
        {
            return;
        }

        var target = WatchedTarget;
        var tick = HalcyonSession.GetTimeComponent().simulationTick;
        if (tick != lastSimulationTick)
        {
            lastSimulationTick = tick;
            OnSimulationTick(tick, EntityManager, target);
        }

        OnUpdate(EntityManager, target);
    }

    /// <summary>Finds the systems that the observer needs. Asked again each frame until they are all there.</summary>
    protected abstract bool CacheSystems(World simulationWorld);

    /// <summary>Once in each frame that simulated, with the last tick.</summary>
    protected abstract void OnSimulationTick(uint simulationTick, EntityManager entityManager, TTarget target);

    protected abstract void OnUpdate(EntityManager entityManager, TTarget target);

    private bool CacheAllSystems()
    {
        if (!cacheDone && HalcyonSession.AssetManager is { BlockSimulation: false, LoadingAssetTagMask: 0 })
        {
            cacheDone = SimulationWorld.Find<PhysicsBuildSystem>() is not null && CacheSystems(SimulationWorld);
        }

        return cacheDone;
    }
}
