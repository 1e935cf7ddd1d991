using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Lets content say which state a session gets.</summary>
public abstract class HcSerializedSessionStateFactory : DataAsset, IHcSessionStateFactory
{
    public abstract IHcSessionState Create();

    /// <summary>A new state if it is a T, else nothing.</summary>
    public T? Create<T>() where T : class, IHcSessionState => Create() as T;
}

/// <summary>Lets content say which state an observer gets.</summary>
public abstract class HcSerializedObserverStateFactory : DataAsset, IHcObserverStateFactory
{
    public abstract IHcObserverState Create();

    /// <summary>A new state if it is a T, else nothing.</summary>
    public T? Create<T>() where T : class, IHcObserverState => Create() as T;
}

/// <summary>Lets content say which state a player gets.</summary>
public abstract class HcSerializedPlayerStateFactory : DataAsset, IHcPlayerStateFactory
{
    public abstract IHcPlayerState Create();

    /// <summary>A new state if it is a T, else nothing.</summary>
    public T? Create<T>() where T : class, IHcPlayerState => Create() as T;
}
