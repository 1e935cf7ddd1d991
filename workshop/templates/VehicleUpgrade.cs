using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Workshop;

/// <summary>Lets the template of a vehicle do what the table of its upgrades promises to players.</summary>
internal static class VehicleUpgrade
{
    private const float KmhPerMetreASecond = 3.6f;

    /// <summary>Players read whole numbers.</summary>
    private const float Rounding = 0.51f;

    /// <param name="baker">Has the entity.</param>
    /// <param name="entity">The template, as its file describes it.</param>
    /// <param name="vehicle">Names the vehicle.</param>
    /// <param name="upgrades">How often it was upgraded.</param>
    /// <exception cref="ContentException">The table doesn't begin with what the vehicle can do.</exception>
    public static void Apply(EntityBaker baker, Entity entity, JsonValue vehicle, int upgrades)
    {
        var table = baker.Find<Vehicle>(vehicle).vehicleUpgradesDefinition;
        ref var health = ref baker.Entities.Write<HealthComponent>(entity).MaxHealth;
        ref var movement = ref baker.Entities.Write<VehicleMechanicsData>(entity).Movement;
        ref var gadget = ref baker.Entities.Write<GadgetComponent>(entity).GadgetData;

        // Players read what one use of a gadget does, in however many shots.
        var shots = MathF.Max(1, gadget.NumShoots);
        var damage = gadget.DamageData.DamageValue;
        var faults = new List<string>();
        Check("initialHealth", table.initialHealth, health);
        Check("initialDamage", table.initialDamage, damage * shots);
        Check("initialSpeed", table.initialSpeed, movement.MaxSpeed * KmhPerMetreASecond);
        Check("initialAcceleration", table.initialAcceleration, movement.Acceleration);
        if (faults.Count > 0)
        {
            throw vehicle.Error($"'{vehicle.AsText()}' promises something else than the vehicle does. It should say {string.Join(", ", faults)}.");
        }

        health += Gain(VehicleUpgradePartType.HEALTH_POINTS);
        movement.MaxSpeed += Gain(VehicleUpgradePartType.SPEED) / KmhPerMetreASecond;
        movement.Acceleration += Gain(VehicleUpgradePartType.ACCELERATION);
        gadget = gadget with { DamageData = new DamageData { DamageValue = damage + (Gain(VehicleUpgradePartType.DAMAGE) / shots) } };

        // Tables count levels from 1.
        int Gain(VehicleUpgradePartType part) => table.GetUpgradeValueInLevel(part, upgrades + 1) - table.GetInitialValue(part);

        void Check(string name, int said, float real)
        {
            if (MathF.Abs(said - real) > Rounding)
            {
                faults.Add($"{name} {MathF.Round(real)} instead of {said}");
            }
        }
    }
}
