using System.Collections;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Plays a clip when the button on the same object is pressed, one when it is released, and one in between.</summary>
public sealed class UIButtonAnimations : Behaviour
{
    public AnimationClip? _onPress;
    public AnimationClip? _onRelease;
    public AnimationClip? _idle;

    private ClipPlayer anim = null!;
    private UIButton uiButton = null!;

    protected override void OnAwake()
    {
        anim = AnimationsHelper.ResetAnimationComponent(Owner);
        uiButton = Owner.GetRequired<UIButton>();
        uiButton.OnButtonDown += OnButtonDown;
        uiButton.OnButtonUp += OnButtonUp;
        AnimationsHelper.AddAnimationsClips(anim, [_onPress, _onRelease, _idle]);
    }

    protected override void OnStart() => PlayIdle();

    protected override void OnDestroy()
    {
        uiButton.OnButtonDown -= OnButtonDown;
        uiButton.OnButtonUp -= OnButtonUp;
    }

    private void OnButtonDown()
    {
        if (_onPress is not null)
        {
            anim.Play(_onPress.Name);
        }
    }

    private void OnButtonUp()
    {
        if (_onRelease is not null)
        {
            anim.Play(_onRelease.Name);
            StartRoutine(PlayIdleAfter(_onRelease.Length));
        }
    }

    private IEnumerator PlayIdleAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        PlayIdle();
    }

    private void PlayIdle()
    {
        if (!uiButton.IsAlive)
        {
            return;
        }

        if (_onPress is not null)
        {
            AnimationsHelper.StopAnimationAndReset(anim, _onPress.Name);
        }

        if (_idle is not null && uiButton.IsUsable)
        {
            anim.Play(_idle.Name);
        }
    }
}

/// <summary>Works on the clips that an object plays.</summary>
public static class AnimationsHelper
{
    /// <summary>Gives the object's player, or a new one, without any clips.</summary>
    public static ClipPlayer ResetAnimationComponent(SceneObject target)
    {
        var player = target.Get<ClipPlayer>() ?? target.Add<ClipPlayer>();
        player.Stop();
        player.Clips.Clear();
        (player.Clip, player.PlaysAtStart) = (null, false);
        return player;
    }

    public static void AddAnimationsClips(ClipPlayer player, IEnumerable<AnimationClip?> clips) => player.Clips.AddRange(clips.OfType<AnimationClip>());

    /// <summary>Shows everything as it is at the clip's beginning, and stays there.</summary>
    public static void StopAnimationAndReset(ClipPlayer player, string name)
    {
        player.Stop();
        if (player[name] is { } state)
        {
            state.Time = 0;
            state.Sample();
        }
    }
}
