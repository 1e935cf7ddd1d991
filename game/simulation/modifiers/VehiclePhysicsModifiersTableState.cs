/*
 * Building the table waits for the queued world modifier, and DestroyState returns the system
 * borrowed for it.
 */
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Gives a match the modifiers of its vehicles.</summary>
public sealed class VehiclePhysicsModifiersTableState(VehiclePhysicsModifiersTable physicsModifiersTable) : IHcSessionState
{
    private readonly Borrowed borrowed = new();

    /// <summary>
    /// Until this modifier has run, reading the system's table throws, unless one was built before.
    /// </summary>
    public void InitState(IHcSession session) => session.QueueWorldModifier((_, context) =>
        borrowed.System<PhysicsModifiersTableSystem>(context).BuildTable(physicsModifiersTable));

    public void DestroyState(IHcSession session) => borrowed.Return(session);
}

public sealed class VehiclePhysicsModifiersTableStateFactory : HcSerializedSessionStateFactory
{
    public VehiclePhysicsModifiersTable physicsModifiersTable = null!;

    /// <summary>
    /// Each state gets its own borrowed object, but all share this asset.
    /// </summary>
    public override IHcSessionState Create() => new VehiclePhysicsModifiersTableState(physicsModifiersTable);
}
