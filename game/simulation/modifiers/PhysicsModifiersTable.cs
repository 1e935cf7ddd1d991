using System.Collections.Immutable;

namespace Zell.Clankers.Simulation;

/// <summary>What the modifiers do to one vehicle: entry i applies while the vehicle has a bit of mask i.</summary>
public sealed record PhysicsModifiersDataList(ImmutableArray<uint> MaskIds, ImmutableArray<PhysicsModifiersData> Values);

/// <summary>A list per collection of the table asset, in its order.</summary>
public sealed record PhysicsModifiersDataTable(ImmutableArray<PhysicsModifiersDataList> Values);

/// <summary>The modifier lists of a match by the id of their collection.</summary>
public sealed class PhysicsModifiersTable
{
    /// <summary>The id of a vehicle without a collection of its own. It finds the first of the table.</summary>
    public const int NullModifierId = 0;

    private readonly PhysicsModifiersDataTable modifiersTable;
    private readonly Dictionary<int, int> lookupTable = new() { [NullModifierId] = 0 };

    public PhysicsModifiersTable(VehiclePhysicsModifiersTable asset)
    {
        modifiersTable = asset.ConvertToPhysicsModifiersDataMatrix();
        for (var index = 0; index < asset.Length; index++)
        {
            lookupTable.TryAdd(asset.objectsList[index].GetId(), index);
        }
    }

    public bool Contains(int id) => lookupTable.ContainsKey(id);

    /// <summary>The list of a collection; that of the first one for an unknown id.</summary>
    public PhysicsModifiersDataList this[int id] => modifiersTable.Values[lookupTable.GetValueOrDefault(id)];
}
