using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Says which entity of which session a part of the scene watches.</summary>
public abstract class SimulationObserverEntityProvider : Behaviour
{
    public abstract IHcSession? HalcyonSession { get; }

    public abstract Entity TargetEntity { get; }
}

/// <summary>
/// Watches one entity from within the scene: once in each frame that simulated, and once a frame. It waits until the session has
/// loaded everything.
/// </summary>
public abstract class SimulationObserverBehaviour : Behaviour
{
    public SimulationObserverEntityProvider? observer;

    private uint lastSimulationTick;
    private bool cacheDone;

    protected IHcSession HalcyonSession => observer!.HalcyonSession!;

    protected World SimulationWorld => HalcyonSession.SimulationWorld;

    protected EntityManager EntityManager => HalcyonSession.EntityManager;

    protected PhysicsWorld PhysicsWorld => SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;

    protected override void OnLateUpdate()
    {
        if (observer is not { HalcyonSession.IsInitialised: true } || !CacheAllSystems() || observer.TargetEntity.IsNull)
        {
            return;
        }

        var entity = observer.TargetEntity;
        var tick = HalcyonSession.GetTimeComponent().simulationTick;
        if (tick != lastSimulationTick)
        {
            lastSimulationTick = tick;
            OnSimulationTick(tick, EntityManager, entity);
        }

        OnUpdate(EntityManager, entity);
    }

    /// <summary>Finds the systems that the observer needs. Asked again each frame until they are all there.</summary>
    protected abstract bool CacheSystems(World world);

    /// <summary>Once in each frame that simulated, with the last tick.</summary>
    protected abstract void OnSimulationTick(uint tick, EntityManager entityManager, Entity entity);

    protected abstract void OnUpdate(EntityManager entityManager, Entity entity);

    private bool CacheAllSystems()
    {
        if (!cacheDone && HalcyonSession.AssetManager is { BlockSimulation: false, LoadingAssetTagMask: 0 })
        {
            cacheDone = SimulationWorld.Find<PhysicsBuildSystem>() is not null && CacheSystems(SimulationWorld);
        }

        return cacheDone;
    }
}
