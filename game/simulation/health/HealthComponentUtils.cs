using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

public static class HealthComponentUtils
{
    /// <summary>Hurts something. Who did it last gets the credit, be it nobody.</summary>
    public static void ApplyDamage(ref HealthComponent healthComponent, DamageData damage, long dmgSrcPlayerUniqueId)
    {
        healthComponent.DamagePendingToApply += damage.DamageValue;
        healthComponent.DamageSourcePlayerUniqueId = dmgSrcPlayerUniqueId;
    }

    /// <summary>The health of an entity; none at all for one that can't have any.</summary>
    public static HealthComponent GetEntityHealthComponent(Entity entity, EntityManager entities) =>
        entities.TryRead<HealthComponent>(entity, out var health) ? health : default;
}
