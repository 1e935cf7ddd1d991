namespace Zell.Clankers.Simulation;

public static class HealthComponentUtils
{
    /// <summary>Hurts something. Who did it last gets the credit, be it nobody.</summary>
    public static void ApplyDamage(ref HealthComponent healthComponent, DamageData damage, long dmgSrcPlayerUniqueId)
    {
        healthComponent.DamagePendingToApply += damage.DamageValue;
        healthComponent.DamageSourcePlayerUniqueId = dmgSrcPlayerUniqueId;
    }
}
