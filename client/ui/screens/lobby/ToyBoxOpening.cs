using Zell.Engine;
using Zell.Engine.Animation;

namespace Zell.Clankers.Ui;

/// <summary>
/// Lets a toy box fly in and open. What was in it stays until the player presses anything; pressed before, the box opens at once.
/// </summary>
public sealed class ToyBoxOpening : ViewBehaviour
{
    /// <summary>So long the contents are seen, however soon he presses.</summary>
    private const float LeastSeconds = 2;

    private const int Opens = 0;
    private const int Leaves = 2;

    /// <summary>At its first marker the box opens, at its second it waits with all that was in it, from its third on it goes.</summary>
    public TimelineDirector timeline = null!;

    private float secondsSeen;
    private bool hasSeenEnough;

    /// <summary>From the beginning of its flight until nothing is seen of it any more.</summary>
    public bool IsOpen { get; private set; }

    public Action? ClosedEvent { get; set; }

    public void Begin()
    {
        (IsOpen, secondsSeen, hasSeenEnough) = (true, 0, false);
        timeline.Time = 0;
        timeline.Play();
        Runtime.Current.Sounds.Play("screen.toybox");
    }

    /// <summary>Called by its timeline.</summary>
    public void PlayOpenSound() => Runtime.Current.Sounds.Play("screen.treasure");

    protected override void OnUpdate()
    {
        if (!IsOpen)
        {
            return;
        }

        var isPressed = Runtime.Current.Devices.WasAnythingPressed;
        if (!timeline.IsPlaying)
        {
            Wait(isPressed);
        }
        else if (isPressed && timeline.Time < timeline.MarkerTime(Opens))
        {
            timeline.Time = timeline.MarkerTime(Opens);
        }
    }

    protected override void OnDisable() => IsOpen = false;

    private void Wait(bool isPressed)
    {
        if (timeline.Time >= timeline.Duration)
        {
            IsOpen = false;
            ClosedEvent?.Invoke();
            return;
        }

        secondsSeen += Runtime.Current.Time.DeltaTime;
        hasSeenEnough |= isPressed;
        if (hasSeenEnough && secondsSeen >= LeastSeconds)
        {
            timeline.Time = timeline.MarkerTime(Leaves);
            timeline.Play();
        }
    }
}
