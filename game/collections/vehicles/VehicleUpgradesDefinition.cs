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

    public int GetIncrementInLevel(VehicleUpgradePartType partType, int level) => EntryOf(level).IncrementOf(partType);

    public string GetUpgradeName(int level) => EntryOf(level).upgradeName;

    /// <summary>What the vehicle has at a level.</summary>
    public int GetUpgradeValueInLevel(VehicleUpgradePartType partType, int level) =>
        GetInitialValue(partType) + Enumerable.Range(1, Math.Max(0, level - 1)).Sum(below => GetIncrementInLevel(partType, below));

    /// <summary>A newer backend may sell levels beyond the table: they count as its last one.</summary>
    private VehicleUpgradeDefinition EntryOf(int level) => vehicleUpgradeDefinitions.Take(Math.Max(1, level)).LastOrDefault() ?? new();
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
