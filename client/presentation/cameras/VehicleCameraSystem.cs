using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// The cameras of a vehicle: sets for pilots of different sizes, and in each a camera for the ground and others for the air. The
/// cameras of the one vehicle that is watched rank above those of all others, and the fitting one ranks above its siblings.
/// </summary>
public sealed class VehicleCameraSystem : Behaviour
{
    private const int CurrentContextPriorityIncrement = 1;
    private const int CurrentSystemPriority = 10;

    public CameraBlends? cameraBlendSettings;

    public CameraSettings[] cameraSettings = [];

    private CameraSettings? currentCameraSettings;
    private CameraContextData? currentCameraContext;
    private int priorityBase;

    public event Action<CameraContext>? OnSetCameraContext;

    /// <summary>What cameras follow that have nothing of their own; without it, this object.</summary>
    public Transform? Follow { get; set; }

    /// <inheritdoc cref="Follow"/>
    public Transform? LookAt { get; set; }

    /// <summary>While there are any, the cameras look where they looked before.</summary>
    internal int SteadyViews { get; set; }

    /// <summary>Whether this is the vehicle that is being watched.</summary>
    public bool IsWatched => CameraStage.Current.Vehicle == this;

    public CameraSettingsId CurrentCameraSettings => currentCameraSettings?.settingsKey ?? CameraSettingsId.Default;

    public int CurrentSettingsLength => currentCameraSettings?.cameras.Length ?? 0;

    public VirtualCamera? CurrentVirtualCamera => currentCameraContext?.camera;

    public string CurrentCameraSceneObjectName => CurrentVirtualCamera?.Owner.Name ?? "";

    /// <summary>Takes another set of cameras, if there is one of that name.</summary>
    public void SetCurrentCameraSettings(CameraSettingsId settingsKey, CameraContext context)
    {
        if (Array.Find(cameraSettings, settings => settings.settingsKey == settingsKey) is { } found)
        {
            currentCameraSettings = found;
            SetCurrentCameraContext(context);
        }
    }

    /// <summary>Takes the camera of the current set for that context. Without one, the camera stays.</summary>
    public void SetCurrentCameraContext(CameraContext context)
    {
        foreach (var data in currentCameraSettings?.cameras ?? [])
        {
            if (data.context == context)
            {
                SetCurrentCameraContext(data);
                return;
            }
        }
    }

    public void SetCurrentCameraIndex(int index)
    {
        if (index >= 0 && index < CurrentSettingsLength)
        {
            SetCurrentCameraContext(currentCameraSettings!.cameras[index]);
        }
    }

    /// <summary>The place of the current camera in the current set; -1 when it is of another set.</summary>
    public int CurrentCameraIndex() => Array.IndexOf(currentCameraSettings?.cameras ?? [], currentCameraContext);

    public void SetAirCameraState(bool isStunJump) =>
        SetCurrentCameraContext(isStunJump ? CameraContext.AirModeStunJump : CameraContext.AirMode);

    public void SetGroundedCameraState() => SetCurrentCameraContext(CameraContext.Grounded);

    public void SetPriority(int priority)
    {
        priorityBase = priority;
        foreach (var settings in cameraSettings)
        {
            foreach (var data in settings.cameras)
            {
                SetPriority(data, data == currentCameraContext);
            }
        }
    }

    /// <summary>Makes this the vehicle that is watched.</summary>
    public void SetMeAsCurrentCameraSystem(CameraBrain? brain)
    {
        var stage = CameraStage.Current;
        if (stage.Vehicle == this)
        {
            return;
        }

        stage.Vehicle?.SetPriority(0);
        stage.Vehicle = this;
        if (brain is not null)
        {
            brain.CustomBlends = cameraBlendSettings ?? new CameraBlends();
        }

        SetPriority(CurrentSystemPriority);
    }

    protected override void OnAwake()
    {
        Follow ??= Transform;
        LookAt ??= Transform;
        foreach (var settings in cameraSettings)
        {
            foreach (var data in settings.cameras)
            {
                data.camera!.Follow ??= Follow;
                data.camera.LookAt ??= LookAt;
            }
        }

        SetCurrentCameraSettings(CameraSettingsId.Default, CameraContext.Grounded);
        SetPriority(0);
    }

    protected override void OnDestroy()
    {
        if (CameraStage.Current.Vehicle == this)
        {
            CameraStage.Current.Vehicle = null;
        }
    }

    private void SetCurrentCameraContext(CameraContextData cameraContext)
    {
        if (currentCameraContext is { } previous)
        {
            SetPriority(previous, isCurrent: false);
        }

        currentCameraContext = cameraContext;
        OnSetCameraContext?.Invoke(cameraContext.context);
        SetPriority(currentCameraContext, isCurrent: true);
    }

    private void SetPriority(CameraContextData data, bool isCurrent) =>
        data.camera!.Priority = isCurrent ? priorityBase + CurrentContextPriorityIncrement : priorityBase;
}
