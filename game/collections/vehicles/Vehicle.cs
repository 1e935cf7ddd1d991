using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

/// <summary>A vehicle that players can own: its templates in a match, and what menus tell of it.</summary>
public sealed class Vehicle : DataAsset, IVehicleSerializable, IVehicleDeserializable
{
    public VehicleId VehicleId;

    /// <summary>One for each level, of which there are <see cref="VehicleManager.VehicleLevels"/>.</summary>
    public HcAddressableReference<HcSerializedPrefab>[] serializedPrefab = [];

    public List<HcAddressableReference<HcSerializedSessionStateFactory>> simulationStates = [];

    /// <summary>What is seen of it, level by level. Levels above the last entry look like that one.</summary>
    public HcAddressableReference<SceneObject>[] prefab = [];

    public List<HcAddressableReference<HcSerializedSessionStateFactory>> presentationStates = [];

    public string vehicleName = "";
    public string vehicleSubName = "";
    public string vehicleInfo = "";

    /// <summary>What stands in the menus.</summary>
    public HcAddressableReference<SceneObject> metaPrefab;

    /// <summary>What the inventory calls it.</summary>
    public long vehicleItemType;

    public VehicleRarity rarity;
    public VehicleSize size;
    public VehicleGadgetType gadgetType = VehicleGadgetType.Melee;
    public VehicleAttackRange attackRange;

    // Of 5.
    public int offense = 1;
    public int defense = 1;
    public int agility = 1;

    public VehicleUpgradesDefinition vehicleUpgradesDefinition = new();

    public void OnSerialize(TinkerbenchVehicle vehicle) => vehicle.name = vehicleName;

    public void OnDeserialize(TinkerbenchVehicle vehicle) => vehicleName = vehicle.name;
}
