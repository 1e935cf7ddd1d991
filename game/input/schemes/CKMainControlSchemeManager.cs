using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Input;

/// <summary>
/// The ways of driving that the game has. One of them is active: the one that the player chose last, or whose device he takes up.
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
    private ControlSchemes lastTouchScheme = ControlSchemes.SteeringSliderWithReverseButton;

    /// <summary>The names are also what is stored of the player's choice.</summary>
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

    private bool IsTouchSchemeActive => currentControlScheme < ControlSchemes.Keyboard;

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
        lastTouchScheme = IsTouchSchemeActive ? controlScheme : lastTouchScheme;
        Current?.StartControlScheme();
        Runtime.Current.Devices.InUse = controlScheme switch
        {
            ControlSchemes.Keyboard => DeviceKind.Keyboard,
            ControlSchemes.ExternalGamepad => DeviceKind.Gamepad,
            _ => DeviceKind.Touch,
        };
        SaveControlSchemePreference();
    }

    public void LoadControlSchemePreference()
    {
        var stored = Runtime.Current.Preferences.GetText(ControlSchemePreferenceKey, currentControlScheme.ToString());
        var index = Array.IndexOf(Enum.GetNames<ControlSchemes>(), stored);
        currentControlScheme = index < 0 ? currentControlScheme : (ControlSchemes)index;
    }

    public void SaveControlSchemePreference() =>
        Runtime.Current.Preferences.SetText(ControlSchemePreferenceKey, currentControlScheme.ToString());

    protected override void OnAwake()
    {
        AddControlScheme(ControlSchemes.SteeringSliderNoReverse, steeringSliderNoReverse);
        AddControlScheme(ControlSchemes.SteeringSliderWithReverseButton, steeringSliderWithReverseButton);
        AddControlScheme(ControlSchemes.SteeringSliderLongshot, steeringSliderLongshot);
        AddControlScheme(ControlSchemes.SteeringSliderWithReverseBottomArea, steeringSliderWithReverseBottomArea);
        AddControlScheme(ControlSchemes.Keyboard, keyboard);
        AddControlScheme(ControlSchemes.ExternalGamepad, externalGamepad);
        PreferKeyboardWithoutTouchScreen();
        LoadControlSchemePreference();
        SetControlScheme(currentControlScheme);
    }

    protected override void OnUpdate()
    {
        FollowUsedDevice();
        Current?.UpdateControlScheme(Runtime.Current.Time.DeltaTime);
    }

    private static void PreferKeyboardWithoutTouchScreen()
    {
        var preferences = Runtime.Current.Preferences;
        if (!preferences.Has(ControlSchemePreferenceKey) && !Runtime.Current.Devices.Touches.IsPresent)
        {
            preferences.SetText(ControlSchemePreferenceKey, nameof(ControlSchemes.Keyboard));
        }
    }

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

        // Without a touch screen the fingers are clicks of a mouse, which is no way to ask for touch controls.
        var touches = Runtime.Current.Devices.Touches;
        if (!IsTouchSchemeActive && touches.IsPresent && touches.Count > 0 && touches[touches.Count - 1].Phase == TouchPhase.Began)
        {
            SetControlScheme(lastTouchScheme);
        }
    }
}
