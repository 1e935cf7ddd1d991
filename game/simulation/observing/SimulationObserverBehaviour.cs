using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Says which entity of which session a part of the scene watches.</summary>
public abstract class SimulationObserverEntityProvider : Behaviour
{
    public abstract IHcSession? HalcyonSession { get; }

    public abstract Entity TargetEntity { get; }
}

/// <summary>Watches an entity that need not be seen anywhere.</summary>
public abstract class SimulationObserverBehaviour : ObserverBehaviour<Entity>
{
    public SimulationObserverEntityProvider? observer;

    protected sealed override IHcSession? WatchedSession => observer.OrNull()?.HalcyonSession;

    protected sealed override Entity WatchedEntity => observer!.TargetEntity;

    protected sealed override Entity WatchedTarget => observer!.TargetEntity;
}
