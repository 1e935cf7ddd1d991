/*
 * Writes "+name" on its start and "-name" on its end into the caller's list, so that several
 * states sharing one list show their order.
 */
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

/// <summary>Notes when it comes and goes.</summary>
internal sealed class OrderedState(List<string> order, string name) : IHcSessionState
{
    public bool IsDestroyed { get; private set; }

    public void InitState(IHcSession session) => order.Add($"+{name}");

    public void DestroyState(IHcSession session)
    {
        order.Add($"-{name}");
        IsDestroyed = true;
    }
}
