/*
 * Adds a second, separate set of states to those of the observer, with the same life: stored, then
 * initialised; taken out, then destroyed. Neither set's methods touch the other.
 */
namespace Zell.Halcyon.Session;

/// <inheritdoc cref="IHcPlayer"/>
internal sealed class HcPlayer : HcObserver, IHcPlayer
{
    private readonly StateMap<IHcPlayerState> playerStates = new();

    public void AddPlayerState<T>(IHcSession session, T state) where T : class, IHcPlayerState => Add(typeof(T), session, state);

    public void AddPlayerState(IHcSession session, IHcPlayerState state) => Add(state.GetType(), session, state);

    public void RemovePlayerState<T>(IHcSession session) where T : class, IHcPlayerState => RemovePlayerState(session, typeof(T));

    public void RemovePlayerState(IHcSession session, Type type) => playerStates.Remove(type, state => state.DestroyState(session, this));

    /// <summary>
    /// Observer states stay; they need RemoveAllObserverStates.
    /// </summary>
    public void RemoveAllPlayerStates(IHcSession session) => playerStates.RemoveAll(state => state.DestroyState(session, this));

    /// <summary>
    /// Goes by the type used on adding: a state added as a base type isn't found by its derived
    /// type.
    /// </summary>
    public T? GetPlayerState<T>() where T : class => playerStates.Find<T>();

    public IHcPlayerState? GetPlayerState(Type type) => playerStates.Get(type);

    private void Add(Type type, IHcSession session, IHcPlayerState state)
    {
        playerStates.Add(type, state);
        state.InitState(session, this);
    }
}
