/*
 * Links the state callbacks of a scene object to a StateEntry, which gets the injected services
 * and decides when the state's own code runs. StateEnter injects first, then hands OnStateEnter to
 * the entry as a callback. StateUpdate asks the entry each time before it calls OnStateUpdate, and
 * StateExit closes the entry before OnStateExit.
 */
using Orvane.Flow;
using Orvane.Injection;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Road;

/// <summary>Base of the game's screens and phases that live on a scene object.</summary>
/// <inheritdoc cref="CKStateLogic"/>
public abstract class CKStateLogicBehaviour : StateLogicBehaviour
{
    private readonly StateEntry entry;

    /// <summary>
    /// Made in the constructor because a field initializer can't use "this".
    /// </summary>
    protected CKStateLogicBehaviour() => entry = new StateEntry(this);

    [Inject]
    public void DoInjectBase(ServerInfo serverInfo, ConnectionManager connectionManager, IBreadcrumbs breadcrumbs) =>
        entry.Inject(serverInfo, connectionManager, breadcrumbs);

    public override void StateEnter(int inPortIndex)
    {
        base.StateEnter(inPortIndex);
        // Must come before Enter, because injection is what gives the entry its services through
        // DoInjectBase.
        InjectContext(ContextId.Main);
        DebugMembers.Current.Add(this);
        entry.Enter(GetType().Name, StateOwner.GetInputName(inPortIndex), () => OnStateEnter(inPortIndex));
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
        // Without an exit point there is no port to name, so null is passed on.
        entry.Exit(GetType().Name, exitPoint is { } port ? StateOwner.GetOutputName(port) : null);
        OnStateExit(exitPoint);
    }

    /// <inheritdoc cref="CKStateLogic.InjectContext"/>
    protected virtual void InjectContext(ContextId contextId) => this.Inject(contextId);

    /// <inheritdoc cref="CKStateLogic.OnStateEnter"/>
    protected virtual void OnStateEnter(int inPortIndex)
    {
    }

    protected virtual void OnStateUpdate()
    {
    }

    /// <inheritdoc cref="CKStateLogic.OnStateExit"/>
    protected virtual void OnStateExit(int? exitPoint)
    {
    }
}
