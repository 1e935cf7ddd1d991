using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>What one kind of modifier does to one vehicle.</summary>
public sealed class VehiclePhysicsModifiers : DataAsset
{
    public VehiclePhysicsModifiersId modifierId;
    public PhysicsModifiersData physicsModifiers = new();

    public VehiclePhysicsModifiersId ModifierId => modifierId;

    public PhysicsModifiersData ToComponentData() => physicsModifiers;
}

/// <summary>What the modifiers do to one vehicle. A kind that is missing does nothing to it.</summary>
public sealed class VehiclePhysicsModifiersCollection : DataAssetListWithGUIDKey<VehiclePhysicsModifiers>
{
    /// <summary>The id by which the vehicle finds its list in the <see cref="PhysicsModifiersTable"/>.</summary>
    public int ToComponentData() => GetId();
}

/// <summary>Names that authors gave to the kinds of modifiers. The game doesn't read them.</summary>
public sealed class UserDefinedVehiclePhysicsModifierIds : DataAsset
{
    public string[] ids = [];
}
