using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Input;

/// <summary>
/// Lets a finger drive on that was down before its container was there, such as through a respawn. The interface tells nobody of
/// such a finger, so it is looked up on the screen, a few frames later when the container has settled.
/// </summary>
public sealed class InputEventsEmulator(InputWidgetContainer target)
{
    private const int NumFramesToWaitToRestoreTouch = 5;

    private bool enabled;
    private int restoreTouchWaitFramesCount;

    public bool Enabled
    {
        get => enabled;
        set => (enabled, restoreTouchWaitFramesCount) = (value, value ? NumFramesToWaitToRestoreTouch : 0);
    }

    /// <summary>Whether the container hears of its finger from here. From the interface it would hear everything a second time.</summary>
    public bool IsForwarding => enabled && restoreTouchWaitFramesCount == 0;

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        if (!enabled)
        {
            return;
        }

        if (restoreTouchWaitFramesCount == 0)
        {
            Forward();
        }
        else if (--restoreTouchWaitFramesCount == 0)
        {
            Restore();
        }
    }

    private void Forward()
    {
        var touches = Runtime.Current.Devices.Touches;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            if (touch.Phase == TouchPhase.Moved)
            {
                target.ProcessDrag(touch.Position, touch.Delta, touch.FingerId);
            }
            else if (touch.IsOver)
            {
                target.ProcessPointUp(touch.Position, touch.FingerId);
            }
        }

        enabled &= target.IsAnyWidgetPressed;
    }

    /// <summary>Who was pressed meanwhile needs no help: the interface follows that finger.</summary>
    private void Restore()
    {
        enabled = false;
        var touches = Runtime.Current.Devices.Touches;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            enabled |= !touch.IsOver
                && target.IsScreenPositionInsideContainerAreaRect(touch.Position)
                && target.ProcessPointDown(touch.Position, touch.FingerId);
        }
    }
}
