using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Brings the rules of a match into a session, and finds players, their vehicles and their teams.</summary>
public sealed class SimulationSessionState : HcSessionStateGroup
{
    /// <summary>In the order of their creation. In which order they run is said by <see cref="SimulationSystemOrder"/>.</summary>
    private static readonly Type[] Systems =
    [
        typeof(PlayerLookupSystem),
        typeof(ClankersPlayerSpawnSystem),
        typeof(VehicleSpawnSystem),
        typeof(VehicleRespawnSystem),
        typeof(ProjectileSpawnSystem),
        typeof(RaycastClearRequestsSystem),
        typeof(RaycastPerformRequestsSystem),
        typeof(RequestSuspensionRaycastsSystem),
        typeof(ProjectileUpdateSystem),
        typeof(LocalVehicleInputSystem),
        typeof(VehicleMechanicsSystem),
        typeof(VehicleDeathSystem),
        typeof(VehiclePhysicsFreezeSystem),
        typeof(GadgetSystem),
        typeof(StunnedTargetSystem),
        typeof(HealthSystem),
        typeof(RespawnTimerSystem),
        typeof(VehicleCollisionSystem),
        typeof(TriggerDetectionSystem),
        typeof(VehicleRespawnTimerSystem),
        typeof(ExplosionSystem),
        typeof(ImpulseSystem),
        typeof(VehicleSuicideSystem),
        typeof(ClankersPlayerSpawnedEventSystem),
        typeof(VehicleSpawnedEventSystem),
        typeof(VehicleDespawnedEventSystem),
        typeof(VehicleNeedsRespawnEventSystem),
        typeof(HealthReachedZeroEventSystem),
        typeof(RespawnTimerExpiredEventSystem),
    ];

    private readonly Borrowed borrowed = new();
    private PlayerLookupSystem? playerLookupSystem;
    private VehicleSpawnSystem? vehicleSpawnSystem;
    private Query networkPlayerQuery = null!;

    public SimulationSessionState()
    {
    }

    public SimulationSessionState(params IHcSessionState[] childStates) : base(childStates)
    {
    }

    public override void InitState(IHcSession session)
    {
        networkPlayerQuery = session.EntityManager.Query<ClankersPlayerEntity, ClankersPlayerComponent, TeamComponent, HcOwnedByPlayer>();
        session.QueueWorldModifier(new HcAddPhysicsSystemsModifier(borrowed));
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier(borrowed));
        session.QueueWorldModifier((_, context) =>
        {
            foreach (var system in Systems)
            {
                borrowed.System(context, system);
            }

            playerLookupSystem = context.GetSystemNoRefCount<PlayerLookupSystem>();
            vehicleSpawnSystem = context.GetSystemNoRefCount<VehicleSpawnSystem>();
        });
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        (playerLookupSystem, vehicleSpawnSystem) = (null, null);
        borrowed.Return(session);
        base.DestroyState(session);
    }

    /// <summary>The vehicle that the player drives; the null entity when there is none.</summary>
    public Entity GetVehicleEntityForPlayerId(int playerId) =>
        vehicleSpawnSystem?.TryGetVehicleEntityFromPlayerId(playerId, out var vehicle) is true ? vehicle : Entity.Null;

    /// <inheritdoc cref="GetVehicleEntityForPlayerId"/>
    public Entity GetVehicleEntityForPlayerUniqueId(long uniqueId) =>
        GetPlayerIdFromUniqueId(uniqueId) is not 0 and var playerId ? GetVehicleEntityForPlayerId(playerId) : Entity.Null;

    /// <summary>The id in this session of the player with that number; 0 for somebody who is not here.</summary>
    public int GetPlayerIdFromUniqueId(long uniqueId) => playerLookupSystem?.GetPlayerIdFromUniqueId(uniqueId) ?? 0;

    /// <summary>The own number of the player with that id in this session; 0 for somebody who is not here.</summary>
    public long GetUniqueIdFromPlayerId(int playerId) =>
        playerLookupSystem?.TryGetPlayerInfoFromId(playerId, out var info) is true ? info.uniqueId : 0;

    /// <summary>None for somebody who is not here, and before the rules are.</summary>
    public TeamComponent.Team GetTeamForPlayerId(int playerId)
    {
        if (playerLookupSystem is null)
        {
            return TeamComponent.Team.None;
        }

        foreach (var player in networkPlayerQuery)
        {
            if (player.Read<HcOwnedByPlayer>().playerId == playerId)
            {
                return player.Read<TeamComponent>().Value;
            }
        }

        return TeamComponent.Team.None;
    }
}

public sealed class SimulationSessionStateFactory : HcSessionStateGroupFactory
{
    public override IHcSessionState Create() => new SimulationSessionState(CreateChildStates());
}
