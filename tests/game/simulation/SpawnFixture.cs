using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A match without a network, with as many types of vehicles as the test asks for.</summary>
public abstract class SpawnFixture : SessionFixture
{
    private readonly List<VehicleSpawnedEvent> spawned = [];
    private readonly List<VehicleDespawnedEvent> despawned = [];

    protected SpawnFixture() : base([.. SimulationSystemOrder.All, typeof(Listener)])
    {
    }

    protected VehicleSpawnSystem Vehicles => Session.SimulationWorld.System<VehicleSpawnSystem>();

    /// <summary>The events of the latest frame.</summary>
    protected IReadOnlyList<VehicleSpawnedEvent> Spawned => spawned;

    /// <inheritdoc cref="Spawned"/>
    protected IReadOnlyList<VehicleDespawnedEvent> Despawned => despawned;

    protected static Hash128 GuidOf(int vehicleType) => new(0, 0, 0, (uint)vehicleType + 1);

    protected void Start(int vehicleTypes)
    {
        for (var type = vehicleTypes - 1; type >= 0; type--)
        {
            var template = Entities.Create();
            Entities.Add<Template>(template);
            Entities.Add(template, new VehicleEntity { PrefabGuid = GuidOf(type) });
            Entities.Add<Translation>(template);
            Entities.Add(template, new Rotation { Value = Quaternion.Identity });
            Entities.Add<PhysicsVelocity>(template);
        }

        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<PlayerLookupSystem>();
            context.RequestSystem<VehicleSpawnedEventSystem>();
            context.RequestSystem<VehicleDespawnedEventSystem>();
            context.RequestSystem<ClankersPlayerSpawnedEventSystem>();
            context.RequestSystem<ClankersPlayerSpawnSystem>();
            context.RequestSystem<GamemodeSpawnSystem>();
            var spawnSystem = context.RequestSystem<VehicleSpawnSystem>();
            for (var type = 0; type < vehicleTypes; type++)
            {
                spawnSystem.RegisterPrefabGuidForVehicleTypeIndex(type, GuidOf(type));
            }

            Session.SimulationWorld.System<HcNetEntityPredictionGroup>().Add(new Listener(Session.SimulationWorld, Listen));
        });
    }

    protected IHcPlayer AddPlayer(int startingVehicle = 0, long uniqueId = 0)
    {
        var player = Session.CreatePlayer();
        var config = new PlayerConfigComponent { startingVehicleId = startingVehicle, uniquePlayerId = uniqueId };
        player.AddPlayerState(Session, new PlayerConfigState(config));
        return player;
    }

    protected Entity VehicleOf(IHcPlayer player) =>
        Vehicles.TryGetVehicleEntityFromPlayerId(Session.GetPlayerId(player), out var vehicle) ? vehicle : Entity.Null;

    private void Listen()
    {
        spawned.Clear();
        spawned.AddRange(Session.SimulationWorld.System<VehicleSpawnedEventSystem>().Events);
        despawned.Clear();
        despawned.AddRange(Session.SimulationWorld.System<VehicleDespawnedEventSystem>().Events);
    }

    private sealed class Listener(World world, Action listen) : EntitySystem(world)
    {
        protected override void OnUpdate() => listen();
    }
}
