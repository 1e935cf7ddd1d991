using System.Collections;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The curtain over the whole screen. Its clip begins closed and ends open; closing plays it backwards.</summary>
public sealed class UITransitionView : Behaviour, ITransitionView
{
    public const string AnimationName = "ui_transition";

    /// <summary>Who waits no longer needs no key.</summary>
    private const double PatientSeconds = 1.5;

    private Action? onLeave;
    private double leavableSince;
    private bool playingInAnimation;
    private bool playingOutAnimation;

    public ClipPlayer? transitionAnimation;

    /// <summary>All that is seen of the curtain.</summary>
    public SceneObject? canvas;

    public SceneObject? messageRoot;
    public Label? messageText;

    /// <summary>Leads back, and can't be seen.</summary>
    public Button? escape;

    /// <summary>Does the same for those who point.</summary>
    public Button? cancel;

    public void SetMessage(string message)
    {
        messageRoot!.SetActive(message.Length > 0);
        messageText!.Text = message;
    }

    public IEnumerator TransitionIn(string message = "")
    {
        SetMessage(message);
        while (playingOutAnimation)
        {
            yield return null;
        }

        // Whoever waits may be gone before the curtain has stopped.
        playingInAnimation = true;
        try
        {
            canvas!.SetActive(true);
            Runtime.Current.Sounds.Play("screen.flaps");
            Play(from: 1, speed: -1);
            yield return WaitUntilStopped();
        }
        finally
        {
            playingInAnimation = false;
        }
    }

    public IEnumerator TransitionOut()
    {
        SetMessage("");
        while (playingInAnimation)
        {
            yield return null;
        }

        playingOutAnimation = true;
        try
        {
            canvas!.SetActive(true);
            Play(from: 0, speed: 1);
            yield return WaitUntilStopped();
            canvas.SetActive(false);
        }
        finally
        {
            playingOutAnimation = false;
        }
    }

    public IEnumerator WaitUntilStopped()
    {
        while (transitionAnimation!.IsPlaying)
        {
            yield return null;
        }
    }

    public void SetWayOut(Action? leave, string name = "Cancel")
    {
        onLeave = leave;
        cancel!.Text = name;
        leavableSince = Runtime.Current.Time.Now;
        escape!.Owner.SetActive(leave is not null);
        cancel.Owner.SetActive(false);
    }

    public bool IsTransitionActive() => canvas!.IsActive;

    protected override void OnAwake()
    {
        escape!.Clicked += () => onLeave?.Invoke();
        cancel!.Clicked += () => onLeave?.Invoke();
    }

    protected override void OnUpdate()
    {
        if (onLeave is not null && Runtime.Current.Time.Now - leavableSince > PatientSeconds)
        {
            cancel!.Owner.SetActive(true);
        }
    }

    private void Play(float from, float speed)
    {
        var clip = transitionAnimation![AnimationName]!;
        (clip.NormalisedTime, clip.Speed) = (from, speed);
        transitionAnimation.Play(AnimationName);
    }
}
