using Zell.Clankers.Bots;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// The order in which the systems of a match run: a rule that is missing here is refused. Peers must agree on it, so it stands in
/// this one place.
/// </summary>
public static class SimulationSystemOrder
{
    public static IReadOnlyList<Type> All { get; } =
    [
        // A fixed step.
        typeof(PlayerLookupSystem),
        typeof(HcPrePhysicsGroup),
        typeof(HcPrePhysicsEcbs),
        typeof(HcPlayerInputSystem),
        typeof(HcNetEntitySpawnGroup),
        typeof(PhysicsBuildSystem),
        typeof(HcPrePhysicsStepGroup),
        typeof(PhysicsStepSystem),
        typeof(HcPostPhysicsStepGroup),
        typeof(HcCacheRigidbodyIndexSystem),
        typeof(HcNetEntityPredictionGroup),
        typeof(PhysicsExportSystem),
        typeof(HcPostPhysicsGroup),
        typeof(HcPostPhysicsEcbs),
        typeof(PhysicsEndSystem),

        // What appears in it.
        typeof(CoinSpawnSystem),
        typeof(VehicleSpawnSystem),
        typeof(ClankersPlayerSpawnSystem),
        typeof(ProjectileSpawnSystem),
        typeof(GamemodeSpawnSystem),

        // A predicted tick.
        typeof(RaycastClearRequestsSystem),
        typeof(ProjectileUpdateSystem),
        typeof(ExplosionSystem),
        typeof(VehicleSuicideSystem),
        typeof(LocalVehicleInputSystem),
        typeof(RequestSuspensionRaycastsSystem),
        typeof(RaycastPerformRequestsSystem),
        typeof(GadgetSystem),
        typeof(StunnedTargetSystem),
        typeof(HealthSystem),
        typeof(RespawnTimerSystem),
        typeof(VehicleRespawnTimerSystem),
        typeof(VehicleDeathSystem),
        typeof(FreeRoamGamemodeSystem),
        typeof(VorazAreVudeGamemodeSystem),
        typeof(VehicleRespawnSystem),
        typeof(VehicleMechanicsSystem),
        typeof(PhysicsPropVortexSystem),
        typeof(ImpulseSystem),
        typeof(CollectablesSystem),
        typeof(TriggerDetectionSystem),
        typeof(VehicleCollisionSystem),
        typeof(CoinDropZoneScoreSystem),
        typeof(VehiclePhysicsFreezeSystem),
        typeof(HcNetPhysicsStepSystem),

        // After the ticks of a frame.
        typeof(TraitsSystem),
    ];
}
