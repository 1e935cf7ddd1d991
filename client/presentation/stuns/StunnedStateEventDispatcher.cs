using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells when a stun begins, goes on and ends. It is fed once a tick.</summary>
public sealed class StunnedStateEventDispatcher(StunnableComponent targetState = default)
{
    private StunnableComponent prevTargetState = targetState;
    private StunnableComponent nextTargetState = targetState;

    /// <summary>With the id of the stun.</summary>
    public event Action<int>? OnStartStunnedState;

    /// <inheritdoc cref="OnStartStunnedState"/>
    public event Action<int>? OnEndStunnedState;

    /// <summary>With the id of the stun and the seconds left.</summary>
    public event Action<int, float>? OnUpdateStunnedState;

    public bool HasNewStunnedState => prevTargetState.IsStunned && nextTargetState.IsStunned
        && prevTargetState.CurrentStunnedStateId != nextTargetState.CurrentStunnedStateId;

    public bool StunnedHasStarted => (!prevTargetState.IsStunned && nextTargetState.IsStunned) || HasNewStunnedState;

    public bool StunnedHasFinished => (prevTargetState.IsStunned && !nextTargetState.IsStunned) || HasNewStunnedState;

    public void ProcessNextTargetState(in StunnableComponent nextState)
    {
        (prevTargetState, nextTargetState) = (nextTargetState, nextState);
        if (StunnedHasFinished)
        {
            OnEndStunnedState?.Invoke(prevTargetState.CurrentStunnedStateId);
        }

        if (StunnedHasStarted)
        {
            OnStartStunnedState?.Invoke(nextTargetState.CurrentStunnedStateId);
        }

        if (nextTargetState.IsStunned)
        {
            OnUpdateStunnedState?.Invoke(nextTargetState.CurrentStunnedStateId, nextTargetState.StunnedTimer);
        }
    }
}
