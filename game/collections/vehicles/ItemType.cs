namespace Zell.Clankers.Collections;

/// <summary>What the inventory calls the vehicles: <see cref="Vehicle.vehicleItemType"/>. It may hold others, which have no name here.</summary>
public enum ItemType
{
    Buggy = 1001,
    Dozer = 1002,
    Hauler = 1003,
    Racer = 1004,
    Scout = 1005,
}
