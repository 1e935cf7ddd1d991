using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>
/// What a state has taken from its session: systems, callbacks, events. <see cref="Return"/> gives all of it back, the newest first,
/// so that a state names each thing once. One that can't be given back is logged and doesn't keep the others.
/// </summary>
public sealed class Borrowed
{
    private readonly List<Type> systems = [];
    private readonly List<Action> returns = [];

    /// <summary>Requests a system. As that happens in a change of the world, it is also released in one.</summary>
    public T System<T>(IHcWorldModifyContext context) where T : EntitySystem => (T)System(context, typeof(T));

    public EntitySystem System(IHcWorldModifyContext context, Type type)
    {
        var system = context.RequestSystem(type);
        systems.Add(type);
        return system;
    }

    /// <summary>Does something now, such as listening to an event, and the opposite when everything is returned.</summary>
    public void Take(Action take, Action giveBack)
    {
        take();
        returns.Add(giveBack);
    }

    /// <summary>Gives everything back: callbacks and events at once, systems with the next changes of the world.</summary>
    public void Return(IHcSession session)
    {
        for (var last = returns.Count - 1; last >= 0; last--)
        {
            Guard(returns[last]);
        }

        returns.Clear();
        session.QueueWorldModifier((_, context) => Release(context));
    }

    private void Release(IHcWorldModifyContext context)
    {
        for (var last = systems.Count - 1; last >= 0; last--)
        {
            var type = systems[last];
            Guard(() => context.ReleaseSystem(type));
        }

        systems.Clear();
    }

    private static void Guard(Action giveBack)
    {
        try
        {
            giveBack();
        }
        catch (Exception exception)
        {
            EngineLog.Error("A state of a Halcyon session could not give back all that it had taken.", exception);
        }
    }
}
