using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Collections;

/// <summary>The lists of this program's own content.</summary>
public sealed class CollectionsTests : SessionFixture
{
    private readonly VehicleManager vehicles;

    public CollectionsTests() : base(SimulationSystemOrder.All) =>
        vehicles = new VehicleManager(Load<VehicleManagerSettings>("data/match/vehicles"));

    [Fact]
    public void ATypeOfVehicleIsAVehicleAtALevel()
    {
        var names = vehicles.GetContentNamesList();

        Assert.Equal(22, vehicles.GetVehicleIndex(names[2], 0));
        Assert.Equal(32, vehicles.GetVehicleIndex(names[2], 10));
        Assert.Equal(-1, vehicles.GetVehicleIndex(names[2], 11));
        Assert.Equal(-1, vehicles.GetVehicleIndex("nobody", 0));
        vehicles.LevelToPlay = 3;
        vehicles.VehicleToPlay = names[1];
        Assert.Equal(0, vehicles.LevelToPlay);
        Assert.Equal(names.Count * VehicleManager.VehicleLevels, vehicles.GetAllVehicleIndexes().Count);
        Assert.Equal(vehicles.GetAllVehicleIndexes(), vehicles.CreateAllVehicleSimulationStates().Select(state => state.TypeIndex));
    }

    [Fact]
    public void AnUpgradedVehicleDoesWhatItsTablePromises()
    {
        foreach (var vehicle in vehicles.Vehicles)
        {
            var table = vehicle.vehicleUpgradesDefinition;
            var templates = vehicle.serializedPrefab.Select(template => Load<HcSerializedPrefab>(template.Key!)).ToArray();
            Assert.Equal(VehicleManager.VehicleLevels, templates.DistinctBy(template => template.PrefabAssetGuid).Count());
            for (var level = 1; level <= templates.Length; level++)
            {
                var entity = templates[level - 1].LoadIntoWorld(Session.SimulationWorld)[0];
                var movement = Entities.Read<VehicleMechanicsData>(entity).Movement;
                var gadget = Entities.Read<GadgetComponent>(entity).GadgetData;

                AssertShown(VehicleUpgradePartType.HEALTH_POINTS, Entities.Read<HealthComponent>(entity).MaxHealth);
                AssertShown(VehicleUpgradePartType.DAMAGE, gadget.DamageData.DamageValue * MathF.Max(1, gadget.NumShoots));
                AssertShown(VehicleUpgradePartType.SPEED, movement.MaxSpeed * 3.6f);
                AssertShown(VehicleUpgradePartType.ACCELERATION, movement.Acceleration);

                void AssertShown(VehicleUpgradePartType part, float real) =>
                    Assert.Equal(table.GetUpgradeValueInLevel(part, level), real, 0.51f);
            }
        }
    }

    /// <summary>A newer backend sells levels that this program has never heard of.</summary>
    [Fact]
    public void BeyondItsEndATableCountsWithItsLastEntry()
    {
        var table = new VehicleUpgradesDefinition
        {
            initialSpeed = 90,
            vehicleUpgradeDefinitions = [Entry("Tyres", 5), Entry("Pipes", 2)],
        };

        Assert.Equal(("Pipes", 2), (table.GetUpgradeName(4), table.GetIncrementInLevel(VehicleUpgradePartType.SPEED, 4)));
        Assert.Equal([90, 95, 97, 99, 101], Enumerable.Range(1, 5).Select(level => table.GetUpgradeValueInLevel(VehicleUpgradePartType.SPEED, level)));
        Assert.Equal(("", 0), (new VehicleUpgradesDefinition().GetUpgradeName(1), new VehicleUpgradesDefinition().GetUpgradeValueInLevel(0, 3)));

        static VehicleUpgradeDefinition Entry(string name, int faster) => new()
        {
            upgradeName = name, upgrades = [new() { upgradePartType = VehicleUpgradePartType.SPEED, increment = faster }],
        };
    }

    [Fact]
    public void LevelsAndGameModesAreKnownByTheirPlaces()
    {
        var levels = new LevelManager(Load<LevelManagerSettings>("data/match/levels"));
        var gamemodes = new GamemodeManager(Load<GamemodeCollection>("data/match/gamemodes"));

        Assert.Equal(["RoofTop", "Course"], levels.GetContentNamesList().Take(2));
        Assert.Equal(("RoofTop", 1), (levels.LevelToPlay, levels.GetLevelIndex("Course", 7)));
        Assert.Equal(7, levels.GetLevelIndex("Nowhere", 7));
        Assert.Null(levels.GetLevelDefinition("Nowhere", out var index));
        Assert.Equal(-1, index);
        Assert.Equal(GamemodeIdentifier.VorazAreVude, gamemodes.GetGamemodeConfiguration(0)!.ModeIdentifier);
        Assert.Null(gamemodes.GetGamemodeConfiguration(2));
    }

    private static T Load<T>(string key) where T : class => Runtime.Current.Content.Load<T>(key).Now();
}
