using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Server and clients agree on a match only if all of them run its rules in the same order.</summary>
public sealed class GamemodeOrderTests : MatchFixture
{
    private static readonly Type[] BeforeTheMode =
    [
        typeof(HcNetPredictionStartSystem),
        typeof(HcNetPrePhysicsStepSystem),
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
    ];

    private static readonly Type[] AfterTheStep =
    [
        typeof(HcNetPostPhysicsStepSystem),
        typeof(HcNetEntityPredictionEndEcbs),
        typeof(HcNetPredictedEventGroup),
    ];

    private static readonly Type[] Spawns =
    [
        typeof(VehicleSpawnSystem),
        typeof(ClankersPlayerSpawnSystem),
        typeof(ProjectileSpawnSystem),
        typeof(GamemodeSpawnSystem),
        typeof(HcNetEntitySpawnEcbs),
    ];

    [Fact]
    public void FreeRoamRunsInItsPublishedOrder()
    {
        Start(new FreeRoamSimulationState(introDurationSecs: 1, respawnDuration: 2));
        RunFrame(0);

        Assert.Equal(
            [
                .. BeforeTheMode,
                typeof(FreeRoamGamemodeSystem),
                typeof(VehicleRespawnSystem),
                typeof(VehicleMechanicsSystem),
                typeof(ImpulseSystem),
                typeof(TriggerDetectionSystem),
                typeof(VehicleCollisionSystem),
                typeof(VehiclePhysicsFreezeSystem),
                typeof(HcNetPhysicsStepSystem),
                .. AfterTheStep,
            ],
            TypesIn<HcNetEntityPredictionGroup>());
        Assert.Equal(Spawns, TypesIn<HcNetEntitySpawnGroup>());
    }

    [Fact]
    public void TheCoinMatchRunsInItsPublishedOrder()
    {
        Start(new VorazAreVudeSimulationState(1, 2, 3, 4, 5, 6, 7));
        AddDropZone(TeamComponent.Team.TeamA);
        AddDropZone(TeamComponent.Team.TeamB);
        RunFrame(0);

        Assert.Equal(
            [
                .. BeforeTheMode,
                typeof(VorazAreVudeGamemodeSystem),
                typeof(VehicleRespawnSystem),
                typeof(VehicleMechanicsSystem),
                typeof(ImpulseSystem),
                typeof(CollectablesSystem),
                typeof(TriggerDetectionSystem),
                typeof(VehicleCollisionSystem),
                typeof(CoinDropZoneScoreSystem),
                typeof(VehiclePhysicsFreezeSystem),
                typeof(HcNetPhysicsStepSystem),
                .. AfterTheStep,
            ],
            TypesIn<HcNetEntityPredictionGroup>());
        Assert.Equal([typeof(CoinSpawnSystem), .. Spawns], TypesIn<HcNetEntitySpawnGroup>());
    }

    /// <summary>Chance would place it differently on a server and its clients.</summary>
    [Fact]
    public void APredictedRuleThatNoListPlacesIsRefused()
    {
        Start(new FreeRoamSimulationState(introDurationSecs: 1, respawnDuration: 2));
        Exception? refusal = null;
        Session.QueueWorldModifier((_, context) => refusal = Record.Exception(() => context.RequestSystem<HomelessRule>()));
        RunFrame(0);

        Assert.Contains(nameof(HomelessRule), refusal?.Message);
        Assert.Null(Session.SimulationWorld.Find<HomelessRule>());
    }

    private IEnumerable<Type> TypesIn<T>() where T : SystemGroup =>
        Session.SimulationWorld.System<T>().Members.Select(member => member.GetType());

    [UpdateIn<HcNetEntityPredictionGroup>, UpdateBefore<HcNetPhysicsStepSystem>]
    private sealed class HomelessRule(World world) : EntitySystem(world)
    {
        protected override void OnUpdate()
        {
        }
    }
}
