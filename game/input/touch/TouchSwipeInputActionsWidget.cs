using System.Numerics;
using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Clankers.Input;

/// <summary>Turns swipes into what the vehicle does once: up jumps, down turns about, sideways turns to that side.</summary>
[Authored]
public sealed class TouchSwipeInputActionsWidget
{
    public TouchGesturesDetector gesturesDetector = null!;

    private PlayerInputActions actions;
    private PlayerInputActions consumedActions;
    private int consumedFrame;
    private bool isEnabled;

    internal bool Enabled
    {
        set
        {
            if (isEnabled == value)
            {
                return;
            }

            isEnabled = value;
            if (value)
            {
                gesturesDetector.OnSwipeGestureDetected += OnSwipeGestureDetection;
            }
            else
            {
                gesturesDetector.OnSwipeGestureDetected -= OnSwipeGestureDetection;
            }
        }
    }

    /// <summary>The latest swipe's actions, for everybody who asks in the same frame.</summary>
    public PlayerInputActions ConsumeActions()
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (frame != consumedFrame)
        {
            (consumedFrame, consumedActions, actions) = (frame, actions, PlayerInputActions.None);
        }

        return consumedActions;
    }

    private void OnSwipeGestureDetection(Vector2 swipeDir) => actions = swipeDir switch
    {
        { Y: > 0 } => PlayerInputActions.Jump | PlayerInputActions.SpinUp,
        { Y: < 0 } => PlayerInputActions.Turn180 | PlayerInputActions.SpinDown,
        { X: > 0 } => PlayerInputActions.Turn90Right | PlayerInputActions.SpinRight,
        { X: < 0 } => PlayerInputActions.Turn90Left | PlayerInputActions.SpinLeft,
        _ => actions,
    };
}
