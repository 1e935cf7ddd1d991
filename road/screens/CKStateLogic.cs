using Orvane.Core;
using Orvane.Flow;
using Orvane.Injection;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Road;

/// <summary>
/// Base of the game's screens and phases that are plain objects. They are given what they need each time they are entered, leave
/// notes for crash reports, and stand still while the player can't go on.
/// </summary>
public abstract class CKStateLogic : StateLogic
{
    private readonly StateEntry entry = new(StaticLifecycleHub.GetInstance());

    [Inject]
    public void DoInjectBase(ServerInfo serverInfo, ConnectionManager connectionManager, IBreadcrumbs breadcrumbs) =>
        entry.Inject(serverInfo, connectionManager, breadcrumbs);

    public override void StateEnter(int inPortIndex)
    {
        base.StateEnter(inPortIndex);
        InjectContext(ContextId.Main);
        DebugMembers.Current.Add(this);
        entry.Enter(GetType().Name, Owner.GetInputName(inPortIndex), () => OnStateEnter(inPortIndex));
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (entry.CanUpdate)
        {
            OnStateUpdate();
        }
    }

    public override void StateExit(int? exitPoint)
    {
        base.StateExit(exitPoint);
        DebugMembers.Current.Remove(this);
        entry.Exit(GetType().Name, exitPoint is { } port ? Owner.GetOutputName(port) : null);
        OnStateExit(exitPoint);
    }

    /// <summary>Fills what is marked in the state. A state that needs another context than the given one takes that.</summary>
    protected virtual void InjectContext(ContextId contextId) => InjectionUtil.Inject(this, contextId);

    /// <summary>Once for each entry, as soon as nothing holds the player back.</summary>
    protected virtual void OnStateEnter(int inPortIndex)
    {
    }

    protected virtual void OnStateUpdate()
    {
    }

    /// <param name="exitPoint">The output port; none if the state around it is left.</param>
    protected virtual void OnStateExit(int? exitPoint)
    {
    }
}
