using Zell.Engine.Content;

namespace Zell.Clankers.Collections;

/// <summary>What a vehicle can do at its first level, and what each further one adds. Levels count from 1.</summary>
public sealed class VehicleUpgradesDefinition : DataAsset
{
    public int initialHealth;
    public int initialDamage;
    public int initialSpeed;
    public int initialAcceleration;

    /// <summary>The first entry names level 1 and says what leads from there to level 2.</summary>
    public List<VehicleUpgradeDefinition> vehicleUpgradeDefinitions = [];

    public int GetInitialValue(VehicleUpgradePartType partType) => partType switch
    {
        VehicleUpgradePartType.HEALTH_POINTS => initialHealth,
        VehicleUpgradePartType.DAMAGE => initialDamage,
        VehicleUpgradePartType.SPEED => initialSpeed,
        VehicleUpgradePartType.ACCELERATION => initialAcceleration,
        _ => 0,
    };

    /// <exception cref="ArgumentOutOfRangeException">There is no such level.</exception>
    public int GetIncrementInLevel(VehicleUpgradePartType partType, int level) => vehicleUpgradeDefinitions[level - 1].IncrementOf(partType);

    /// <exception cref="ArgumentOutOfRangeException">There is no such level.</exception>
    public string GetUpgradeName(int level) => vehicleUpgradeDefinitions[level - 1].upgradeName;

    /// <summary>What the vehicle has at a level. Levels that the table doesn't know add nothing.</summary>
    public int GetUpgradeValueInLevel(VehicleUpgradePartType partType, int level) =>
        GetInitialValue(partType) + vehicleUpgradeDefinitions.Take(level - 1).Sum(upgrade => upgrade.IncrementOf(partType));
}

public sealed class VehicleUpgradeDefinition
{
    public string upgradeName = "";
    public List<VehicleUpgradePartDefinition> upgrades = [];

    internal int IncrementOf(VehicleUpgradePartType partType) => upgrades.Find(part => part.upgradePartType == partType)?.increment ?? 0;
}

public sealed class VehicleUpgradePartDefinition
{
    public VehicleUpgradePartType upgradePartType;
    public int increment;
}
