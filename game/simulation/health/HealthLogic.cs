namespace Zell.Clankers.Simulation;

public static class HealthLogic
{
    /// <summary>Counts the damage of a tick.</summary>
    public static void UpdateDamage(ref HealthComponent health)
    {
        health.DamageAccumulated += health.DamagePendingToApply;
        health.DamagePendingToApply = 0;
    }
}
