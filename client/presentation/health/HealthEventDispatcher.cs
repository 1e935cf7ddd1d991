using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells when a vehicle dies, comes back to life, or has another health than before. It is fed once a tick.</summary>
public sealed class HealthEventDispatcher(HealthComponent healthState)
{
    private HealthComponent prevHealthState = healthState;
    private HealthComponent nextHealthState = healthState;

    /// <summary>Begins alive.</summary>
    public HealthEventDispatcher() : this(new HealthComponent { MaxHealth = 1 })
    {
    }

    /// <summary>With the own number of the player who caused the latest damage.</summary>
    public event Action<long>? OnDeadStart;

    public event Action? OnDeadFinish;

    /// <summary>With the share of health that is left, from 0 to 1.</summary>
    public event Action<float>? OnHealthChanged;

    public bool IsDead => nextHealthState.Health <= 0;

    public bool DeadHasStarted => prevHealthState.Health > 0 && IsDead;

    public bool DeadHasFinished => prevHealthState.Health <= 0 && !IsDead;

    public bool HealthHasChanged => prevHealthState.Health != nextHealthState.Health;

    public void ProcessNextHealthState(in HealthComponent nextState)
    {
        (prevHealthState, nextHealthState) = (nextHealthState, nextState);
        if (DeadHasStarted)
        {
            OnDeadStart?.Invoke(nextHealthState.DamageSourcePlayerUniqueId);
        }

        if (DeadHasFinished)
        {
            OnDeadFinish?.Invoke();
        }

        if (HealthHasChanged)
        {
            OnHealthChanged?.Invoke(nextHealthState.HealthPercent);
        }
    }
}
