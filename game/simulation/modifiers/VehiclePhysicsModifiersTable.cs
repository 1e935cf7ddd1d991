namespace Zell.Clankers.Simulation;

/// <summary>The collections of all vehicles of a match. A vehicle whose collection is missing drives with the first.</summary>
public sealed class VehiclePhysicsModifiersTable : DataAssetList<VehiclePhysicsModifiersCollection>
{
    /// <summary>The bit of a modifier in a vehicle's set.</summary>
    public static uint GetIdMask(int id) => 1u << (id & 31);

    public PhysicsModifiersDataTable ConvertToPhysicsModifiersDataMatrix() => new([.. objectsList.Select(ToDataList)]);

    private static PhysicsModifiersDataList ToDataList(VehiclePhysicsModifiersCollection collection) => new(
        [.. collection.objectsList.Select(modifiers => GetIdMask((int)modifiers.ModifierId))],
        [.. collection.objectsList.Select(modifiers => modifiers.ToComponentData())]);
}
