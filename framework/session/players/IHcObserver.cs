namespace Zell.Halcyon.Session;

/// <summary>Somebody who watches a session, with the states that this needs: at most one of each type.</summary>
public interface IHcObserver
{
    /// <summary>Adds the one state of type T and initialises it.</summary>
    void AddObserverState<T>(IHcSession session, T state) where T : class, IHcObserverState;

    /// <summary>Adds a state under its own type and initialises it.</summary>
    void AddObserverState(IHcSession session, IHcObserverState state);

    void RemoveObserverState<T>(IHcSession session) where T : class, IHcObserverState;

    void RemoveObserverState(IHcSession session, Type type);

    void RemoveAllObserverStates(IHcSession session);

    /// <summary>The first state that was added as a T or as something that is a T.</summary>
    T? GetObserverState<T>() where T : class;

    /// <summary>The state that was added as exactly this type.</summary>
    IHcObserverState? GetObserverState(Type type);
}

public interface IHcObserverState
{
    void InitState(IHcSession session, IHcObserver observer);

    void DestroyState(IHcSession session, IHcObserver observer);
}

public interface IHcObserverStateFactory
{
    IHcObserverState Create();
}
