/*
 * Turns the health set for a kind of vehicle into the component its entity starts with, or reports
 * a failure and adds nothing when the configuration is missing.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>What a kind of vehicle can bear.</summary>
public sealed class HealthConfiguration : DataAssetVariant
{
    public float health = 100;

    /// <summary>
    /// Both damage fields stay 0, so the default starts at Health 100.
    /// </summary>
    public HealthComponent ToComponentData() => new() { MaxHealth = health };
}

public sealed class HealthAuthoring : Authoring
{
    public HealthConfiguration healthConfiguration = null!;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (healthConfiguration is null)
        {
            context.Fail("Health needs a healthConfiguration.");
            return;
        }

        entities.Add(entity, healthConfiguration.ToComponentData());
    }
}
