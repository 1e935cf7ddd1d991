using Zell.Clankers.Simulation;
using Zell.Engine.Animation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows a shot in each phase of a match: a timeline with its cameras, or a camera alone. While one plays, it outranks vehicles' cameras.</summary>
public sealed class GamemodeCinematicsBehaviour : Behaviour
{
    public SceneObject? waitingShot;

    public SceneObject? introShot;

    public SceneObject? countdownShot;

    /// <summary>For who has no vehicle.</summary>
    public SceneObject? countdownFallbackShot;

    public SceneObject? outroShot;

    /// <summary>They follow the watched vehicle.</summary>
    public VirtualCamera[] localVehicleFollowCameras = [];

    /// <summary>They stand for the watched vehicle's own camera. Without a follow camera beside them they stand for none.</summary>
    public VirtualCameraProxy[] localVehicleCameraProxies = [];

    private List<VirtualCamera> activeCameras = [];
    private TimelineDirector? activeDirector;
    private GamemodePresentationState? presentationState;
    private IHcObserver? currentObserver;
    private GameObserverState? currentObserverState;
    private SceneObject? currentLocalVehicleObject;
    private SceneObject? activeShot;
    private bool isOver;

    /// <summary>Who is broken at the end would look at an empty place until he is back.</summary>
    private SceneObject? LastShot =>
        currentLocalVehicleObject.OrNull()?.Get<VehicleVisibility>() is { IsVisible: false } ? countdownFallbackShot : outroShot;

    public void Init(IHcSession session) => presentationState = session.GetSessionState<GamemodePresentationState>();

    public void EnterState(GamemodeState state)
    {
        UpdateObserver();
        currentLocalVehicleObject = GetLocalVehicleObject();
        UpdateLocalVehicleCameras();
        isOver = state == GamemodeState.Outro;
        switch (state)
        {
            case GamemodeState.Waiting:
                Show(waitingShot, playerNames: false);
                break;
            case GamemodeState.Intro:
                Show(introShot, playerNames: false);
                break;
            case GamemodeState.Countdown:
                Show(currentLocalVehicleObject is null ? countdownFallbackShot : countdownShot, playerNames: true);
                break;
            case GamemodeState.Playing:
                Show(null, playerNames: true);
                break;
            case GamemodeState.Outro:
                Show(LastShot, playerNames: false);
                break;
            case GamemodeState.Exit:
                // The curtain closes over the final shot.
                break;
            default:
                DeactivateCurrentShot();
                break;
        }
    }

    public void ActivateShot(SceneObject? shotObject)
    {
        DeactivateCurrentShot();
        activeShot = shotObject;
        if (shotObject is null)
        {
            return;
        }

        activeCameras = shotObject.GetAllInChildren<VirtualCamera>();
        activeDirector = shotObject.Get<TimelineDirector>();
        if (activeDirector is not null)
        {
            activeDirector.Play();
        }
        else if (shotObject.Get<VirtualCamera>() is { } camera)
        {
            camera.Priority = CameraTrack.ShotPriority;
        }
    }

    public void DeactivateCurrentShot()
    {
        activeDirector.OrNull()?.Stop();
        activeDirector = null;
        foreach (var camera in activeCameras)
        {
            camera.Priority = 0;
        }

        activeCameras = [];
    }

    public void EnablePlayerNamesUI(bool enable)
    {
        UpdateObserver();
        if (currentObserverState is null)
        {
            EngineLog.Warning("Could not find GameObserverState!");
            return;
        }

        currentObserverState.ShowPlayerNames = enable;
    }

    /// <summary>What shows the vehicle that is watched.</summary>
    public SceneObject? GetLocalVehicleObject() => currentObserverState?.ObserverBehaviourInstance.OrNull()?.TargetEntity.sceneObject;

    public void UpdateLocalVehicleCameras()
    {
        if (localVehicleCameraProxies.Length == 0 || localVehicleFollowCameras.Length == 0)
        {
            return;
        }

        foreach (var proxy in localVehicleCameraProxies)
        {
            proxy.ProxyCamera = currentLocalVehicleObject?.GetInChildren<VehicleCameraSystem>()?.CurrentVirtualCamera;
        }

        foreach (var camera in localVehicleFollowCameras)
        {
            camera.Follow = currentLocalVehicleObject?.Transform;
        }
    }

    protected override void OnUpdate()
    {
        UpdateObserver();
        if (GetLocalVehicleObject() is var vehicle && vehicle != currentLocalVehicleObject)
        {
            currentLocalVehicleObject = vehicle;
            UpdateLocalVehicleCameras();
        }

        if (isOver && LastShot != activeShot)
        {
            ActivateShot(LastShot);
        }
    }

    private void Show(SceneObject? shot, bool playerNames)
    {
        ActivateShot(shot);
        EnablePlayerNamesUI(playerNames);
    }

    private void UpdateObserver()
    {
        if (presentationState?.GlobalObserver is var observer && observer != currentObserver)
        {
            currentObserver = observer;
            currentObserverState = observer?.GetObserverState<GameObserverState>();
        }
    }
}
