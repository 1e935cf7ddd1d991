using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>
/// Brings systems into a session's world and takes them out again. Requests are counted, so that several states can need the
/// same system and the last release destroys it.
/// </summary>
public interface IHcWorldModifyContext
{
    /// <summary>
    /// The system of type T. The first request creates it in the groups that it declares; a group must have been requested
    /// before its members, or it never runs.
    /// </summary>
    T RequestSystem<T>() where T : EntitySystem;

    EntitySystem RequestSystem(Type type);

    void ReleaseSystem<T>() where T : EntitySystem;

    void ReleaseSystem(Type type);

    /// <summary>The system if it exists, without a request.</summary>
    T? GetSystemNoRefCount<T>() where T : EntitySystem;

    EntitySystem? GetSystemNoRefCount(Type type);

    /// <summary>Releases the members of a group, those of its groups too, and then the group.</summary>
    void ReleaseSystemGroupRecursively<T>() where T : SystemGroup;

    void ReleaseSystemGroupRecursively(Type type);
}
