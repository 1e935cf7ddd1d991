/*
 * Owns a Runtime and an HcSession and sets the session up with the systems that driving needs. The
 * property initialisers make both, the runtime first, before the constructor body reads content
 * through Runtime.Current. The body then initialises the session, puts the table of vehicle
 * modifiers into its state and queues the world modifiers that add the systems. After that,
 * callers place entities with Add and run the frames or ticks themselves.
 */
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Driving;

/// <summary>An engine and a session of 30 steps a second with the rules of driving alone: no players, no fights, no mode.</summary>
public sealed class DrivingSession : IDisposable
{
    public const float DeltaTime = 1f / 30;

    public DrivingSession()
    {
        Session.Initialise("Driving");
        var modifiers = Runtime.Current.Content.Load<VehiclePhysicsModifiersTable>("data/modifiers/table").Now();
        new VehiclePhysicsModifiersTableState(modifiers).InitState(Session);
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<PlayerLookupSystem>();
            context.RequestSystem<StunnedStatesTableSystem>();
            context.RequestSystem<RaycastClearRequestsSystem>();
            context.RequestSystem<RaycastPerformRequestsSystem>();
            context.RequestSystem<RequestSuspensionRaycastsSystem>();
            context.RequestSystem<LocalVehicleInputSystem>();
            context.RequestSystem<VehicleMechanicsSystem>();
            context.RequestSystem<TriggerDetectionSystem>();
            context.RequestSystem<VehicleCollisionSystem>();
        });
    }

    public Runtime Runtime { get; } = new();

    public HcSession Session { get; } = new(SimulationSystemOrder.All);

    /// <summary>
    /// Loads the template into the simulation world and makes an instance of the first entity that
    /// this yields. Position and rotation are written, not added, so the template has to bring both
    /// components.
    /// </summary>
    public Entity Add(string template, Vector3 position, Quaternion rotation)
    {
        var prefab = Runtime.Content.Load<HcSerializedPrefab>(template).Now().LoadIntoWorld(Session.SimulationWorld)[0];
        var entity = Session.EntityManager.Instantiate(prefab);
        Session.EntityManager.Write<Translation>(entity).Value = position;
        Session.EntityManager.Write<Rotation>(entity).Value = rotation;
        return entity;
    }

    /// <summary>
    /// The session goes first, in the reverse order of creation, while the runtime is still there.
    /// </summary>
    public void Dispose()
    {
        Session.Dispose();
        Runtime.Dispose();
    }
}
