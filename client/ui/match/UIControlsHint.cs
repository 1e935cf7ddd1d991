using Zell.Clankers.Input;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Tells what to press until the player has driven for a moment. Controls on the screen speak for themselves, but nobody sees what
/// swipes do.
/// </summary>
public sealed class UIControlsHint : Behaviour
{
    private const float SecondsToLearn = 1.5f;

    public GamePlayerBehaviour player = null!;

    public AbstractControlSchemeManagerBehaviour controls = null!;

    public SceneObject hint = null!;

    /// <summary>The same for fingers.</summary>
    public SceneObject swipes = null!;

    private GamemodeSimulationState? gamemode;
    private float driven;

    protected override void OnStart() => gamemode = player.HalcyonSession?.GetSessionState<GamemodeSimulationState>();

    protected override void OnUpdate()
    {
        var isPlaying = gamemode is null or { CurrentGamemodeState: GamemodeState.Playing };
        driven += isPlaying && controls.CurrentControlScheme.ThrottleValue != 0 ? Runtime.Current.Time.DeltaTime : 0;
        var isOver = gamemode is { IsOver: true };
        var isShown = driven < SecondsToLearn && !isOver;
        var isTouch = Runtime.Current.Devices.InUse == DeviceKind.Touch;
        hint.SetActive(isShown && !isTouch);
        swipes.SetActive(isShown && isTouch);
        Enabled = driven < SecondsToLearn;
    }
}
