using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Input;

/// <summary>
/// The ways of driving that the game has. The one whose device the player uses is active. Fingers have several: the one that he chose
/// last counts.
/// </summary>
public sealed class CKMainControlSchemeManager : AbstractControlSchemeManagerBehaviour
{
    public const string ControlSchemePreferenceKey = "controlScheme";

    public ControlSchemeBehaviour? steeringSliderNoReverse;
    public ControlSchemeBehaviour? steeringSliderWithReverseButton;
    public ControlSchemeBehaviour? steeringSliderLongshot;
    public ControlSchemeBehaviour? steeringSliderWithReverseBottomArea;
    public ControlSchemeBehaviour? keyboard;
    public ControlSchemeBehaviour? externalGamepad;

    private readonly ControlSchemeBehaviour?[] allControlSchemes = new ControlSchemeBehaviour?[Enum.GetValues<ControlSchemes>().Length];
    private ControlSchemes currentControlScheme = ControlSchemes.SteeringSliderWithReverseButton;
    private ControlSchemes touchScheme = ControlSchemes.SteeringSliderWithReverseButton;

    /// <summary>The names of those for fingers are also what is stored of the player's choice.</summary>
    public enum ControlSchemes
    {
        SteeringSliderNoReverse = 0,
        SteeringSliderWithReverseButton = 1,
        SteeringSliderLongshot = 2,
        SteeringSliderWithReverseBottomArea = 3,
        Keyboard = 4,
        ExternalGamepad = 5,
    }

    public override IControlScheme CurrentControlScheme =>
        Current ?? throw new InvalidOperationException($"'{Owner.Path}' has no controls for {currentControlScheme}.");

    /// <summary>For developers' tools.</summary>
    public ControlSchemes CurrentControlSchemeForConsole
    {
        get => currentControlScheme;
        set
        {
            // A copy of a template is given all that its original has; that is no choice of the player.
            if (IsRunning)
            {
                SetControlScheme(value);
            }
        }
    }

    private ControlSchemeBehaviour? Current => allControlSchemes[(int)currentControlScheme];

    private bool IsTouchSchemeActive => IsForFingers(currentControlScheme);

    /// <summary>Makes a scheme the one that its name stands for.</summary>
    public void AddControlScheme(ControlSchemes id, ControlSchemeBehaviour? controlScheme)
    {
        allControlSchemes[(int)id] = controlScheme;
        controlScheme?.Init();
    }

    public void SetControlScheme(ControlSchemes controlScheme)
    {
        Current?.ExitControlScheme();
        currentControlScheme = controlScheme;
        Current?.StartControlScheme();
        Runtime.Current.Devices.InUse = controlScheme switch
        {
            ControlSchemes.Keyboard => DeviceKind.Keyboard,
            ControlSchemes.ExternalGamepad => DeviceKind.Gamepad,
            _ => DeviceKind.Touch,
        };
        if (IsTouchSchemeActive)
        {
            touchScheme = controlScheme;
            SaveControlSchemePreference();
        }
    }

    public void LoadControlSchemePreference()
    {
        var stored = Runtime.Current.Preferences.GetText(ControlSchemePreferenceKey, touchScheme.ToString());
        var index = Array.IndexOf(Enum.GetNames<ControlSchemes>(), stored);
        touchScheme = IsForFingers((ControlSchemes)index) ? (ControlSchemes)index : touchScheme;
    }

    public void SaveControlSchemePreference() =>
        Runtime.Current.Preferences.SetText(ControlSchemePreferenceKey, touchScheme.ToString());

    protected override void OnAwake()
    {
        AddControlScheme(ControlSchemes.SteeringSliderNoReverse, steeringSliderNoReverse);
        AddControlScheme(ControlSchemes.SteeringSliderWithReverseButton, steeringSliderWithReverseButton);
        AddControlScheme(ControlSchemes.SteeringSliderLongshot, steeringSliderLongshot);
        AddControlScheme(ControlSchemes.SteeringSliderWithReverseBottomArea, steeringSliderWithReverseBottomArea);
        AddControlScheme(ControlSchemes.Keyboard, keyboard);
        AddControlScheme(ControlSchemes.ExternalGamepad, externalGamepad);
        LoadControlSchemePreference();
        SetControlScheme(Runtime.Current.Devices.InUse switch
        {
            DeviceKind.Keyboard => ControlSchemes.Keyboard,
            DeviceKind.Gamepad => ControlSchemes.ExternalGamepad,
            _ => touchScheme,
        });
    }

    protected override void OnUpdate()
    {
        FollowUsedDevice();
        Current?.UpdateControlScheme(Runtime.Current.Time.DeltaTime);
    }

    private static bool IsForFingers(ControlSchemes controlScheme) => controlScheme is >= 0 and < ControlSchemes.Keyboard;

    private void FollowUsedDevice()
    {
        for (var id = ControlSchemes.Keyboard; id <= ControlSchemes.ExternalGamepad; id++)
        {
            if (id != currentControlScheme && allControlSchemes[(int)id] is { IsDeviceUsed: true })
            {
                SetControlScheme(id);
                return;
            }
        }

        if (!IsTouchSchemeActive && Runtime.Current.Devices.Touches.WasTouched)
        {
            SetControlScheme(touchScheme);
        }
    }
}
