using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Tells of the entity that is being looked at, and of the scene object that shows it.</summary>
public abstract class PresentationObserverBehaviour : ObserverBehaviour<HcEntitySceneObject>
{
    public HcEntitySceneObjectProviderBehaviour? observer;

    protected sealed override IHcSession? WatchedSession => observer.OrNull()?.HalcyonSession;

    protected sealed override Entity WatchedEntity => observer!.TargetEntity.entity;

    protected sealed override HcEntitySceneObject WatchedTarget => observer!.TargetEntity;
}
