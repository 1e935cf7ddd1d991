using System.Numerics;
using Zell.Clankers.Codecs;
using Zell.Clankers.Input;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Gives every player a vehicle, and another one when the player asks for it, takes it away when the player leaves, and fetches
/// vehicles back that fell out of the level. Where a new vehicle starts is up to the game mode.
/// </summary>
public sealed class VehicleSpawnSystem(World world) : BaseVehicleSpawnSystem(world)
{
    private const float LowestHeight = -150;

    private readonly Query playerQuery = world.Query<HcSimulationPlayer, VehicleAttachedToPlayerState, PlayerInputComponent>();
    private readonly Query playerSpawnedQuery = world.Query<HcSimulationPlayer>().Without<VehicleAttachedToPlayerState>();
    private readonly Query driverQuery = world.Query<HcSimulationPlayer, VehicleAttachedToPlayerState, PlayerConfigComponent>();
    private readonly Query playerDespawnedQuery = world.Query<VehicleAttachedToPlayerState>().Without<HcSimulationPlayer>();
    private readonly Query vehicleQuery = world.Query<VehicleEntity, Translation, Rotation, PhysicsVelocity>();
    private readonly Query ownedVehicleQuery = world.Query<VehicleEntity, HcOwnedByPlayer>();
    private readonly Dictionary<Hash128, int> vehiclePrefabGuidToTypeIdMap = [];
    private readonly Dictionary<int, Entity> playerIdToVehicleEntityMap = [];
    private readonly HashSet<int> missingTypes = [];
    private Dictionary<int, Entity> vehicleTypeIdToEntityMap = [];
    private VehicleSpawnedEventSystem vehicleSpawnedEventSystem = null!;
    private VehicleDespawnedEventSystem vehicleDespawnedEventSystem = null!;
    private Xorshift random = new(0xB94144F3);
    private bool startedRunning;

    /// <summary>Where others play along, somebody watches over what each may have; elsewhere everybody may have any vehicle.</summary>
    public IVehicleOwnership? Ownership { get; set; }

    /// <summary>Whether others play along: then nobody may get out of trouble with a new vehicle.</summary>
    private bool IsShared => World.Find<HcNetServerSystem>() is not null;

    /// <summary>Says which template a vehicle type has. Types are known to all before the first vehicle appears.</summary>
    public void RegisterPrefabGuidForVehicleTypeIndex(int typeIndex, Hash128 guid)
    {
        if (startedRunning)
        {
            throw new InvalidOperationException("Cannot register vehicle type indices once VehicleSpawnSystem has started running!");
        }

        if (!vehiclePrefabGuidToTypeIdMap.TryAdd(guid, typeIndex))
        {
            throw new InvalidOperationException($"Already registered a vehicle type index for guid: {guid} !");
        }
    }

    public bool TryGetVehicleEntityFromPlayerId(int playerId, out Entity vehicleEntity) =>
        playerIdToVehicleEntityMap.TryGetValue(playerId, out vehicleEntity);

    /// <summary>Gives a player the vehicle of another who goes now, with all that is on it, instead of a new one.</summary>
    public void HandOver(Entity leaver, Entity heir)
    {
        if (!Entities.TryRead<VehicleAttachedToPlayerState>(leaver, out var attached))
        {
            return;
        }

        Entities.Remove<VehicleAttachedToPlayerState>(leaver);
        playerIdToVehicleEntityMap.Remove(attached.playerId);
        var playerId = Entities.Read<HcSimulationPlayer>(heir).id;
        Entities.Write<HcOwnedByPlayer>(attached.vehicleEntity).playerId = playerId;
        Entities.Add(heir, new VehicleAttachedToPlayerState { vehicleEntity = attached.vehicleEntity, playerId = playerId });
        playerIdToVehicleEntityMap[playerId] = attached.vehicleEntity;
    }

    protected override void OnStartRunning()
    {
        base.OnStartRunning();
        vehicleSpawnedEventSystem = World.System<VehicleSpawnedEventSystem>();
        vehicleDespawnedEventSystem = World.System<VehicleDespawnedEventSystem>();
        vehicleTypeIdToEntityMap = new HcEntityPrefabLocator<VehicleEntity>(Entities)
            .BuildIndexGuidEntityMappings(vehiclePrefabGuidToTypeIdMap).IndexToEntityMap;
        startedRunning = true;
    }

    protected override void OnServerUpdate()
    {
        RemoveVehiclesOfPlayersWhoLeft();
        ChangeVehicles();
        GiveVehiclesToNewPlayers();
        RescueFallenVehicles();
    }

    protected override void OnClientUpdate()
    {
        playerIdToVehicleEntityMap.Clear();
        foreach (var vehicle in ownedVehicleQuery)
        {
            playerIdToVehicleEntityMap[vehicle.Read<HcOwnedByPlayer>().playerId] = vehicle.Entity;
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        var isFirstNews = ownedVehicleQuery.Count == 0;
        var ownId = World.System<HcNetClientSystem>().ClientNetworkId;
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            var snapshot = registrar.GetSpawnRequest(index).Snapshot;
            var typeId = snapshot.VehicleTypeIdentifierValueValue;
            if (vehicleTypeIdToEntityMap.TryGetValue(typeId, out var prefab))
            {
                var vehicle = Barrier.Commands.Instantiate(prefab);
                registrar.RegisterNetEntity(Barrier.Commands, index, vehicle);
                if (isFirstNews && snapshot.HcOwnedByPlayerplayerIdValue != ownId)
                {
                    Barrier.Commands.Add<EarlierVehicle>(vehicle);
                }
            }
            else if (missingTypes.Add(typeId))
            {
                EngineLog.Error($"The server has a vehicle of type {typeId}, for which there is no template here.");
            }
        }
    }

    private void RemoveVehiclesOfPlayersWhoLeft()
    {
        foreach (var player in playerDespawnedQuery.CopyEntities())
        {
            Despawn(player);
        }
    }

    private void ChangeVehicles()
    {
        foreach (var player in playerQuery.CopyEntities())
        {
            ref var attached = ref Entities.Write<VehicleAttachedToPlayerState>(player);
            var command = Entities.Read<PlayerInputComponent>(player).input.Command;
            if (command.Id == PlayerCommandId.ChangeVehicle && vehicleTypeIdToEntityMap.ContainsKey(command.Arg0))
            {
                attached.wantedTypeId = Grant(player, command.Arg0);
            }

            var vehicle = attached.vehicleEntity;
            if (attached.wantedTypeId is { } typeId && MayChange(vehicle))
            {
                attached.wantedTypeId = null;
                if (Entities.Read<VehicleTypeIdentifier>(vehicle).Value != typeId && vehicleTypeIdToEntityMap.ContainsKey(typeId))
                {
                    var position = Entities.Read<Translation>(vehicle).Value;
                    Despawn(player);
                    Spawn(player, typeId, position);
                }
            }
        }
    }

    private int Grant(Entity player, int desired) => Ownership is not null && Entities.TryRead<PlayerConfigComponent>(player, out var config)
        ? Ownership.GetVehicle(config.uniquePlayerId, desired)
        : desired;

    /// <summary>
    /// A wreck is changed in the tick in which it would come back: a wish decides what returns, not when. Whoever drives changes only
    /// where he plays alone.
    /// </summary>
    private bool MayChange(Entity vehicle) =>
        Entities.TryRead<RespawnTimerComponent>(vehicle, out var wait) && wait.RespawnTimer > 0
            ? wait.RespawnTimer <= Entities.Singleton<HcTime>().fixedDeltaTime
            : !IsShared;

    private void GiveVehiclesToNewPlayers()
    {
        if (vehicleTypeIdToEntityMap.Count == 0)
        {
            return;
        }

        foreach (var player in playerSpawnedQuery.CopyEntities())
        {
            if (HasOldSelf(player))
            {
                continue;
            }

            var x = random.NextFloat(-20, 20);

            // A draw for the height, as the rescue of a fallen vehicle has it. Here it is always the same.
            random.NextUInt();
            var z = random.NextFloat(-10, 10);
            Spawn(player, StartingVehicle(player), new Vector3(x, 5, z));
        }
    }

    /// <summary>
    /// Who comes anew over another connection is there twice for a moment. His old vehicle goes first, or the new one finds no spawn point.
    /// </summary>
    private bool HasOldSelf(Entity player)
    {
        var uniqueId = Entities.TryRead<PlayerConfigComponent>(player, out var config) ? config.uniquePlayerId : 0;
        foreach (var driver in driverQuery)
        {
            if (uniqueId != 0 && driver.Read<PlayerConfigComponent>().uniquePlayerId == uniqueId)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The type that the player chose. The choice comes from outside and may name a type that this match does not have.</summary>
    private int StartingVehicle(Entity player)
    {
        var typeId = Entities.TryRead<PlayerConfigComponent>(player, out var config) ? config.startingVehicleId : 0;
        if (vehicleTypeIdToEntityMap.ContainsKey(typeId))
        {
            return typeId;
        }

        var playerId = Entities.Read<HcSimulationPlayer>(player).id;
        EngineLog.Warning($"Player {playerId} chose vehicle type {typeId}, which this match does not have, and gets type 0.");
        return 0;
    }

    private void Spawn(Entity player, int typeId, Vector3 position)
    {
        var playerId = Entities.Read<HcSimulationPlayer>(player).id;
        var vehicle = Entities.Instantiate(vehicleTypeIdToEntityMap[typeId]);
        Entities.Write<Translation>(vehicle).Value = position;
        Entities.Add(vehicle, new VehicleTypeIdentifier { Value = typeId });
        Entities.Add(vehicle, new HcOwnedByPlayer { playerId = playerId });
        Entities.Add(player, new VehicleAttachedToPlayerState { vehicleEntity = vehicle, playerId = playerId });
        playerIdToVehicleEntityMap[playerId] = vehicle;
        vehicleSpawnedEventSystem.Emit(new VehicleSpawnedEvent(vehicle, typeId, playerId));
    }

    private void Despawn(Entity player)
    {
        var attached = Entities.Read<VehicleAttachedToPlayerState>(player);
        Entities.Destroy(attached.vehicleEntity);
        Entities.Remove<VehicleAttachedToPlayerState>(player);
        playerIdToVehicleEntityMap.Remove(attached.playerId);
        vehicleDespawnedEventSystem.Emit(new VehicleDespawnedEvent(attached.vehicleEntity));
    }

    private void RescueFallenVehicles()
    {
        // Rescues draw from a copy, so that they do not change where later vehicles start.
        var places = random;
        foreach (var vehicle in vehicleQuery)
        {
            if (vehicle.Read<Translation>().Value.Y < LowestHeight)
            {
                ref var place = ref vehicle.Write<Translation>().Value;
                place = new Vector3(places.NextFloat(-20, 20), places.NextFloat(5, 10), places.NextFloat(-10, 10));
                vehicle.Write<Rotation>().Value = Quaternion.Identity;
                vehicle.Write<PhysicsVelocity>() = default;
            }
        }
    }
}
