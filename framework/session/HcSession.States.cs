/*
 * Keeps the session's states under the type argument they were added with, and begins and ends
 * their life: InitState runs when a state is added, DestroyState when it is removed.
 */
namespace Zell.Halcyon.Session;

/// <summary>The states that fill the session with content.</summary>
public sealed partial class HcSession
{
    private readonly StateMap<IHcSessionState> sessionStates = new();

    public T? GetSessionState<T>() where T : class => sessionStates.Find<T>();

    public void AddSessionState<T>(T state) where T : class, IHcSessionState
    {
        RequireRunning();
        // The key is the type argument, not the state's own class, so a state added as an
        // interface must be removed as that interface. It is stored before InitState runs.
        sessionStates.Add(typeof(T), state);
        state.InitState(this);
    }

    public T CreateAndAddSessionState<T>() where T : class, IHcSessionState, new()
    {
        var state = new T();
        AddSessionState(state);
        return state;
    }

    public T CreateAndAddSessionState<T>(IHcSessionStateFactory factory) where T : class, IHcSessionState
    {
        // Throws InvalidCastException if the factory makes something other than a T; nothing has
        // been added by then.
        var state = (T)factory.Create();
        AddSessionState(state);
        return state;
    }

    public void RemoveSessionState<T>() where T : class, IHcSessionState
    {
        RequireRunningOrDisposing();
        sessionStates.Remove(typeof(T), state => state.DestroyState(this));
    }

    private void RemoveAllSessionStates() => sessionStates.Clear(state => state.DestroyState(this));
}
