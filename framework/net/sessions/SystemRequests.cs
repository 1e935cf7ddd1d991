using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Remembers which systems a session state has requested, so that it releases exactly these.</summary>
internal sealed class SystemRequests
{
    private readonly List<Type> requested = [];

    internal T Request<T>(IHcWorldModifyContext context) where T : EntitySystem
    {
        requested.Add(typeof(T));
        return context.RequestSystem<T>();
    }

    /// <summary>Releases them, the latest first: systems use those that were there before them.</summary>
    internal void ReleaseAll(IHcWorldModifyContext context)
    {
        for (var index = requested.Count - 1; index >= 0; index--)
        {
            context.ReleaseSystem(requested[index]);
        }

        requested.Clear();
    }
}
