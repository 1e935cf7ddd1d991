namespace Zell.Halcyon.Session;

/// <summary>States by the type under which they were added, one each, in the order in which they came.</summary>
internal sealed class StateMap<TState> where TState : class
{
    private readonly OrderedDictionary<Type, TState> states = [];

    public void Add(Type type, TState state) => states.Add(type, state);

    public TState? Get(Type type) => states.GetValueOrDefault(type);

    /// <summary>The first state that was added as a T or as something that is a T.</summary>
    public T? Find<T>() where T : class
    {
        for (var index = 0; index < states.Count; index++)
        {
            var (type, state) = states.GetAt(index);
            if (type.IsAssignableTo(typeof(T)))
            {
                return state as T;
            }
        }

        return null;
    }

    /// <summary>Takes a state out before it is destroyed, so that nobody finds it half gone.</summary>
    public void Remove(Type type, Action<TState> destroy)
    {
        if (states.Remove(type, out var state))
        {
            destroy(state);
        }
    }

    public void RemoveAll(Action<TState> destroy)
    {
        var failures = new Failures();
        foreach (var type in states.Keys.ToArray())
        {
            failures.Catch(() => Remove(type, destroy));
        }

        failures.Throw();
    }

    /// <summary>Destroys all states while all can still be found, and then forgets them.</summary>
    public void Clear(Action<TState> destroy)
    {
        var failures = new Failures();
        foreach (var state in states.Values.ToArray())
        {
            failures.Catch(() => destroy(state));
        }

        states.Clear();
        failures.Throw();
    }
}
