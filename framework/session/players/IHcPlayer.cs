namespace Zell.Halcyon.Session;

/// <summary>An observer who also takes part: it has an entity in the world, an id, and may give input.</summary>
public interface IHcPlayer : IHcObserver
{
    /// <summary>Adds the one state of type T and initialises it.</summary>
    void AddPlayerState<T>(IHcSession session, T state) where T : class, IHcPlayerState;

    /// <summary>Adds a state under its own type and initialises it.</summary>
    void AddPlayerState(IHcSession session, IHcPlayerState state);

    void RemovePlayerState<T>(IHcSession session) where T : class, IHcPlayerState;

    void RemovePlayerState(IHcSession session, Type type);

    void RemoveAllPlayerStates(IHcSession session);

    /// <summary>The first state that was added as a T or as something that is a T.</summary>
    T? GetPlayerState<T>() where T : class;

    /// <summary>The state that was added as exactly this type.</summary>
    IHcPlayerState? GetPlayerState(Type type);
}

public interface IHcPlayerState
{
    void InitState(IHcSession session, IHcPlayer player);

    void DestroyState(IHcSession session, IHcPlayer player);
}

public interface IHcPlayerStateFactory
{
    IHcPlayerState Create();
}
