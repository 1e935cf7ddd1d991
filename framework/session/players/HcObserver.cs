/*
 * Keeps an observer's states and ties each one's InitState and DestroyState to being added and
 * removed. The generic methods use T as the key, the others the given type or the state's runtime
 * type, so a state must be removed by the key it was added with.
 */
namespace Zell.Halcyon.Session;

/// <inheritdoc cref="IHcObserver"/>
internal class HcObserver : IHcObserver
{
    private readonly StateMap<IHcObserverState> observerStates = new();

    public void AddObserverState<T>(IHcSession session, T state) where T : class, IHcObserverState => Add(typeof(T), session, state);

    public void AddObserverState(IHcSession session, IHcObserverState state) => Add(state.GetType(), session, state);

    public void RemoveObserverState<T>(IHcSession session) where T : class, IHcObserverState => RemoveObserverState(session, typeof(T));

    /// <summary>
    /// A type that isn't there is ignored.
    /// </summary>
    public void RemoveObserverState(IHcSession session, Type type) =>
        observerStates.Remove(type, state => state.DestroyState(session, this));

    public void RemoveAllObserverStates(IHcSession session) => observerStates.RemoveAll(state => state.DestroyState(session, this));

    public T? GetObserverState<T>() where T : class => observerStates.Find<T>();

    public IHcObserverState? GetObserverState(Type type) => observerStates.Get(type);

    private void Add(Type type, IHcSession session, IHcObserverState state)
    {
        // Throws on a type already present, before InitState runs; once stored, the state can be
        // found from its own InitState.
        observerStates.Add(type, state);
        state.InitState(session, this);
    }
}
