using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets content call others at the turns of an object's life.</summary>
public sealed class EventCaller : Behaviour
{
    public SceneEvent? onStartEvent;

    public SceneEvent? onEnableEvent;

    public SceneEvent? onDisableEvent;

    public SceneEvent? onDestroyEvent;

    protected override void OnStart() => onStartEvent?.Invoke();

    protected override void OnEnable() => onEnableEvent?.Invoke();

    protected override void OnDisable() => onDisableEvent?.Invoke();

    protected override void OnDestroy() => onDestroyEvent?.Invoke();
}
