using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>
/// Calls the objects that a container resolves in each frame, if they implement the interfaces for it, and disposes them together.
/// </summary>
public class EventCallerContainerExtension : IContainerExtension
{
    private EventCallerBehaviour? behaviour;

    internal List<IDisposable> Disposable { get; } = [];

    internal List<IUpdatable> Updateable { get; } = [];

    internal List<ILateUpdatable> LateUpdateable { get; } = [];

    internal List<IFixedUpdatable> FixedUpdateable { get; } = [];

    internal List<IFocusable> Focusable { get; } = [];

    internal List<IPausable> Pausable { get; } = [];

    internal List<IQuitable> Quitable { get; } = [];

    public void Init(InjectionContainer container)
    {
    }

    public void OnRegister(InjectionContainer container)
    {
        CreateBehaviour(container);
        if (container.ContainsBindingFor<ICommandDispatcher>())
        {
            // One that is not built yet comes with its first resolution: it may be what registers this extension.
            AddOnce(Disposable, container.GetBindingsFor(typeof(ICommandDispatcher))![0].Value);
        }

        container.BindingResolution += OnBindingResolution;
    }

    public void OnUnregister(InjectionContainer container)
    {
        container.BindingResolution -= OnBindingResolution;
        behaviour.OrNull()?.Owner.Destroy();
        DisposeAll();
        Updateable.Clear();
        LateUpdateable.Clear();
        FixedUpdateable.Clear();
        Focusable.Clear();
        Pausable.Clear();
        Quitable.Clear();
    }

    /// <summary>
    /// Ends what the container has resolved: with the container, or with the program if that comes first. Each is off the list before it
    /// ends, as it may fail or end the container itself.
    /// </summary>
    internal void DisposeAll()
    {
        while (Disposable.Count > 0)
        {
            var member = Disposable[0];
            Disposable.RemoveAt(0);
            member.Dispose();
        }
    }

    private static void AddOnce<T>(List<T> list, object? instance)
        where T : class
    {
        if (instance is T member && !list.Contains(member))
        {
            list.Add(member);
        }
    }

    private void CreateBehaviour(InjectionContainer container)
    {
        if (!Presence.IsPresent(behaviour))
        {
            var caller = new SceneObject($"EventCaller ({container.Identifier})");
            caller.MoveTo(Runtime.Current.Scenes.Lasting);
            behaviour = caller.Add<EventCallerBehaviour>();
            behaviour.Extension = this;
        }
    }

    private void OnBindingResolution(Injector source, ref BindingInfo binding, ref object? instance)
    {
        // Commands are called by their dispatcher, and a container outlives what it made.
        if (instance is ICommand or InjectionContainer)
        {
            return;
        }

        AddOnce(Disposable, instance);
        AddOnce(Updateable, instance);
        AddOnce(LateUpdateable, instance);
        AddOnce(FixedUpdateable, instance);
        AddOnce(Focusable, instance);
        AddOnce(Pausable, instance);
        AddOnce(Quitable, instance);
    }
}
