/*
 * Watches the observed vehicle and plays a timeline while it is dead. OnUpdate compares the
 * vehicle, its death and its killer with the values kept from before and calls a handler for each
 * that differs; the handlers store the new value, aim the cameras, fill the target group and start
 * or stop the director. Init has to supply the session before OnUpdate does anything, while Play
 * feeds the same handlers directly.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Animation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows how the watched vehicle was lost, and to whom, until it comes back.</summary>
public sealed class DeathCameraSequenceBehaviour : Behaviour
{
    public VirtualCamera[] localVehicleFollowCameras = [];

    public VirtualCamera[] localVehicleLookAtCameras = [];

    public VirtualCameraProxy[] localVehicleCameraProxies = [];

    public VirtualCamera[] killerVehicleFollowCameras = [];

    public VirtualCamera[] killerVehicleLookAtCameras = [];

    public CameraTargetGroup? targetGroup;

    public float localTargetGroupWeight = 0.1f;

    public float killerTargetGroupWeight = 0.9f;

    public float targetGroupRadius = 4;

    public TimelineDirector? sequenceDirector;

    private IHcSession? session;
    private GameObserverState? observerState;
    private SimulationSessionState? simulationSessionState;
    /// <summary>
    /// When null, the match counts as being played.
    /// </summary>
    private GamemodeSimulationState? gamemodeSimulationState;
    private SceneObject? currentObservedVehicleObject;
    private SceneObject? currentKillerVehicleSceneObject;
    private bool isObservedVehicleDead;

    public void Init(IHcSession halcyonSession, IHcObserver observer)
    {
        session = halcyonSession;
        observerState = observer.GetObserverState<GameObserverState>();
        simulationSessionState = session.GetSessionState<SimulationSessionState>();
        gamemodeSimulationState = session.GetSessionState<GamemodeSimulationState>();
    }

    /// <summary>Shows it without a match.</summary>
    internal void Play(SceneObject vehicle, SceneObject? killer)
    {
        // The vehicle comes first because the killer handler reads it to fill the group, and the
        // director starts last, when everything is aimed. Without Init, OnUpdate returns early and
        // does not overwrite what is set here.
        OnObservedVehicleSceneObjectChanged(vehicle);
        OnKillerVehicleSceneObjectChanged(killer);
        OnObservedVehicleDeathStateChanged(isDead: true);
    }

    protected override void OnUpdate()
    {
        if (session is not { IsInitialised: true } || simulationSessionState is null)
        {
            return;
        }

        var vehicle = FindObservedVehicle();
        // The var pattern also matches null, so a vehicle that is gone reaches the handler too.
        // This runs before the killer is handled, since that handler needs the new vehicle.
        if (SceneObjectOf(vehicle) is var shown && shown != currentObservedVehicleObject)
        {
            OnObservedVehicleSceneObjectChanged(shown);
        }

        // An entity whose health cannot be read gives the default, not dead and without a killer,
        // which also ends a running sequence.
        var (isDead, killer) = GetVehicleKilledInfo(vehicle);
        if (isDead != isObservedVehicleDead)
        {
            OnObservedVehicleDeathStateChanged(isDead);
        }

        if (killer != currentKillerVehicleSceneObject)
        {
            OnKillerVehicleSceneObjectChanged(killer);
        }
    }

    /// <summary>Only while the match is played is anybody lost.</summary>
    private Entity FindObservedVehicle() =>
        gamemodeSimulationState is null or { CurrentGamemodeState: GamemodeState.Playing }
        && session!.EntityManager.TryRead<HcSimulationPlayer>(observerState?.TargetPlayerEntity ?? Entity.Null, out var player)
            ? simulationSessionState!.GetVehicleEntityForPlayerId(player.id)
            : Entity.Null;

    private SceneObject? SceneObjectOf(Entity entity) =>
        HcEntitySceneObjectComponentUtils.GetEntitySceneObject(session!.EntityManager, entity).OrNull();

    /// <summary>Whoever did the last damage counts, also while the vehicle still lives.</summary>
    private (bool IsDead, SceneObject? Killer) GetVehicleKilledInfo(Entity vehicle) =>
        session!.EntityManager.TryRead<HealthComponent>(vehicle, out var health)
            ? (health.Health <= 0, SceneObjectOf(simulationSessionState!.GetVehicleEntityForPlayerUniqueId(health.DamageSourcePlayerUniqueId)))
            : default;

    private void OnObservedVehicleSceneObjectChanged(SceneObject? vehicle)
    {
        currentObservedVehicleObject = vehicle;
        if (vehicle is null)
        {
            // With no vehicle left the sequence is stopped, but the cameras keep their last
            // targets.
            if (isObservedVehicleDead)
            {
                OnObservedVehicleDeathStateChanged(isDead: false);
            }

            return;
        }

        foreach (var proxy in localVehicleCameraProxies)
        {
            // Looked up when the vehicle changes; without a VehicleCameraSystem it is null, which
            // leaves the proxy without a target.
            proxy.ProxyCamera = vehicle.GetInChildren<VehicleCameraSystem>()?.CurrentVirtualCamera;
        }

        Aim(localVehicleFollowCameras, localVehicleLookAtCameras, vehicle.Transform);
    }

    private void OnObservedVehicleDeathStateChanged(bool isDead)
    {
        isObservedVehicleDead = isDead;
        // Stopped in both cases: a vehicle that is back ends the shots, and a death plays from a
        // stopped director.
        sequenceDirector?.Stop();
        if (isDead)
        {
            sequenceDirector?.Play();
        }
    }

    private void OnKillerVehicleSceneObjectChanged(SceneObject? killer)
    {
        currentKillerVehicleSceneObject = killer;
        if (killer is not null)
        {
            Aim(killerVehicleFollowCameras, killerVehicleLookAtCameras, killer.Transform);
        }

        var (local, other) = (currentObservedVehicleObject?.Transform, killer?.Transform);
        targetGroup?.Clear();
        // The local vehicle has to be added before the killer: Measure takes the first member as
        // the one to stand behind and the way to the last as the direction. With weights 0.1 and
        // 0.9, vehicles at x = 0 and x = 100 give a middle at x = 90. A member that is alone gets
        // weight 1, and a GroupCamera on this group then has no target, since it wants more than
        // one.
        if (local is not null)
        {
            targetGroup?.Add(local, other is null ? 1 : localTargetGroupWeight, targetGroupRadius);
        }

        if (other is not null)
        {
            targetGroup?.Add(other, local is null ? 1 : killerTargetGroupWeight, targetGroupRadius);
        }
    }

    private static void Aim(VirtualCamera[] follow, VirtualCamera[] lookAt, Transform target)
    {
        foreach (var camera in follow)
        {
            camera.Follow = target;
        }

        foreach (var camera in lookAt)
        {
            camera.LookAt = target;
        }
    }
}
