using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>What a player can set, and his number.</summary>
public sealed class SettingsView : ScreenView
{
    public UIButton closeButton = null!;
    public Toggle musicToggle = null!;
    public Toggle soundToggle = null!;
    public Label userIdText = null!;

    public Action? CloseEvent { get; set; }

    public Action<bool>? ToggleSoundEvent { get; set; }

    public Action<bool>? ToggleMusicEvent { get; set; }

    public void InitialiseUserId(string text) => userIdText.Text = text;

    public void SetToggles(bool music, bool sound) => (musicToggle.IsOn, soundToggle.IsOn) = (music, sound);

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        closeButton.Clicked += () => CloseEvent?.Invoke();
        musicToggle.Changed += isOn => ToggleMusicEvent?.Invoke(isOn);
        soundToggle.Changed += isOn => ToggleSoundEvent?.Invoke(isOn);
    }
}
