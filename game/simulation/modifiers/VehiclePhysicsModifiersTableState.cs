using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Gives a match the modifiers of its vehicles.</summary>
public sealed class VehiclePhysicsModifiersTableState(VehiclePhysicsModifiersTable physicsModifiersTable) : IHcSessionState
{
    public void InitState(IHcSession session) => session.QueueWorldModifier((_, context) =>
        context.RequestSystem<PhysicsModifiersTableSystem>().BuildTable(physicsModifiersTable));

    public void DestroyState(IHcSession session) =>
        session.QueueWorldModifier((_, context) => context.ReleaseSystem<PhysicsModifiersTableSystem>());
}

public sealed class VehiclePhysicsModifiersTableStateFactory : HcSerializedSessionStateFactory
{
    public VehiclePhysicsModifiersTable physicsModifiersTable = null!;

    public override IHcSessionState Create() => new VehiclePhysicsModifiersTableState(physicsModifiersTable);
}
