using System.Globalization;
using Orvane.Injection;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine;

namespace Zell.Clankers.Road;

/// <summary>Music and sounds on or off, at once and for good.</summary>
public sealed class SettingsState : CKStateLogicBehaviour
{
    private const string MusicPreference = "music";
    private const string SoundPreference = "sound";

    public SettingsView view = null!;

    private IdentityManager identityManager = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;

    [Inject]
    public void DoInject(IdentityManager identityManager, CurrentAnimationsPlaying currentAnimationsPlaying) =>
        (this.identityManager, this.currentAnimationsPlaying) = (identityManager, currentAnimationsPlaying);

    public void ToggleMusic(bool isOn) => Store(MusicPreference, isOn);

    public void ToggleSound(bool isOn) => Store(SoundPreference, isOn);

    public void Close()
    {
        view.CloseEvent = null;
        view.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Lobby"));
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex)
    {
        view.InitialiseUserId(identityManager.GetCoreUserId().ToString(CultureInfo.InvariantCulture));
        view.SetToggles(IsOn(MusicPreference), IsOn(SoundPreference));

        // A toggle flips as soon as it is pressed, so it must count even while the card still moves.
        (view.ToggleMusicEvent, view.ToggleSoundEvent) = (ToggleMusic, ToggleSound);
        view.PlayInAnimation(currentAnimationsPlaying, () => view.CloseEvent = Close);
    }

    private static bool IsOn(string preference) => Runtime.Current.Preferences.GetNumber(preference, 1) != 0;

    private static void Store(string preference, bool isOn) => Runtime.Current.Preferences.SetNumber(preference, isOn ? 1 : 0);
}
