/*
 * Turns key presses into calls on the camera system of the watched vehicle, and shows the chosen
 * camera's name while the debug set is in use. OnUpdate first looks up that system when the
 * watched object changes, then reads the keys. Switching goes through OnSwitchDebugCamera, which
 * remembers the set to go back to. While enabled, this also supplies the camera stage's input
 * axes.
 */
using Orvane.Core;
using Zell.Clankers.Input;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Lets developers look at the watched vehicle from all sides: Tab switches to its debug cameras and back, a digit chooses one, and Ctrl
/// with the arrows to the sides walks through them. The keys work once the menu of developers was opened.
/// </summary>
public sealed class DebugCameras : PresentationObserverBehaviour
{
    private const int Views = 9;

    public SceneObject? debugCameraUIRoot;

    public Label? debugCameraLabelText;

    private readonly CameraTouchControl cameraTouchControl = new();
    private VehicleCameraSystem? cameraSystem;
    private SceneObject? watched;
    private CameraSettingsId lastCameraSettings;

    public bool ShowDebugUI
    {
        get => debugCameraUIRoot is { IsActive: true };
        set => debugCameraUIRoot?.SetActive(value);
    }

    private bool IsDebugging => cameraSystem is { CurrentCameraSettings: CameraSettingsId.Debug };

    public void OnSwitchDebugCamera()
    {
        if (cameraSystem is null)
        {
            return;
        }

        if (IsDebugging)
        {
            // The way back starts at the ground camera even in mid-air, as CameraStatusExporter
            // chooses again only when ground contact changes.
            cameraSystem.SetCurrentCameraSettings(lastCameraSettings, CameraContext.Grounded);
        }
        else
        {
            // Must be read before the switch, which replaces it.
            lastCameraSettings = cameraSystem.CurrentCameraSettings;
            cameraSystem.SetCurrentCameraSettings(CameraSettingsId.Debug, CameraContext.Debug);
        }

        RefreshLabel();
    }

    public void OnNextDebugCameraPressed() => Walk(1);

    public void OnPrevDebugCameraPressed() => Walk(-1);

    public void SetDebugCamera(int index)
    {
        // The index counts within the current set, so the debug set has to come first. An index
        // beyond its end changes nothing.
        SetDebugCamera();
        cameraSystem?.SetCurrentCameraIndex(index);
        RefreshLabel();
    }

    /// <summary>Whether the debug cameras had to be switched on.</summary>
    public bool SetDebugCamera()
    {
        if (IsDebugging)
        {
            return false;
        }

        OnSwitchDebugCamera();
        return true;
    }

    protected override void OnAwake()
    {
        ShowDebugUI = false;
        Enabled = !ServerConfiguration.IsAmongPlayers;
    }

    protected override void OnEnable()
    {
        CameraStage.Current.GetInputAxis = cameraTouchControl.HandleAxisInputDelegate;
        RefreshLabel();
    }

    /// <summary>
    /// Hands the axes back to the mouse, or the stage would go on calling this object's touch
    /// control.
    /// </summary>
    protected override void OnDisable() => CameraStage.Current.GetInputAxis = CameraStage.GetMouseAxis;

    protected override bool CacheSystems(World simulationWorld) => true;

    protected override void OnSimulationTick(uint simulationTick, EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
    }

    protected override void OnUpdate(EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
        if (targetEntity.sceneObject != watched)
        {
            // With nothing watched, the camera system becomes null too, and the keys do nothing.
            watched = targetEntity.sceneObject;
            cameraSystem = watched?.GetInChildren<VehicleCameraSystem>();
            RefreshLabel();
        }

        // While text is being typed, Tab and the digits belong to it.
        if (cameraSystem.OrNull() is not null && DebugMembers.Current.WereShown && !Runtime.Current.Devices.Keyboard.WantsText)
        {
            ReadKeys(Runtime.Current.Devices.Keyboard);
        }
    }

    private void ReadKeys(Keyboard keyboard)
    {
        if (keyboard.WasPressed(Key.Tab))
        {
            OnSwitchDebugCamera();
        }

        if (keyboard.IsHeld(Key.LeftControl) || keyboard.IsHeld(Key.RightControl))
        {
            if (keyboard.WasPressed(Key.Right))
            {
                OnNextDebugCameraPressed();
            }

            if (keyboard.WasPressed(Key.Left))
            {
                OnPrevDebugCameraPressed();
            }
        }

        for (var view = 0; view < Views; view++)
        {
            // Relies on the digit keys following each other in Key: view 2 is the 3 key and the
            // third camera.
            if (keyboard.WasPressed(Key.Digit1 + view))
            {
                SetDebugCamera(view);
            }
        }
    }

    private void Walk(int step)
    {
        // A press that first has to switch the debug cameras on takes no step. Adding the length
        // keeps the remainder from going negative: of 4 cameras, a step back from 0 gives (0 + 4 -
        // 1) % 4 = 3.
        if (!SetDebugCamera() && cameraSystem is { CurrentSettingsLength: > 0 and var length })
        {
            cameraSystem.SetCurrentCameraIndex((cameraSystem.CurrentCameraIndex() + length + step) % length);
            RefreshLabel();
        }
    }

    private void RefreshLabel()
    {
        // IsDebugging is true only with a camera system, so the name can be read without another
        // check.
        debugCameraLabelText?.Text = IsDebugging ? cameraSystem!.CurrentCameraSceneObjectName : "";
        ShowDebugUI = IsDebugging;
    }
}
