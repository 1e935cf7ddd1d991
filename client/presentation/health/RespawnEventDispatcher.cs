using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells how long a dead vehicle still has to wait. It is fed once a tick.</summary>
public sealed class RespawnEventDispatcher(float respawnTimer = 0)
{
    private float prevRespawnTimerState = respawnTimer;
    private float nextRespawnTimerState = respawnTimer;

    /// <summary>With the seconds left.</summary>
    public event Action<float>? OnRespawnTimerChanged;

    public bool RespawnTimerHasChanged => prevRespawnTimerState != nextRespawnTimerState;

    public void ProcessNextRespawnState(in RespawnTimerComponent nextState)
    {
        (prevRespawnTimerState, nextRespawnTimerState) = (nextRespawnTimerState, nextState.RespawnTimer);
        if (RespawnTimerHasChanged)
        {
            OnRespawnTimerChanged?.Invoke(nextRespawnTimerState);
        }
    }
}
