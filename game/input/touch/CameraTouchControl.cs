using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Input;

/// <summary>Lets a finger that lands beside the interface turn a camera.</summary>
public sealed class CameraTouchControl
{
    private const int NoFinger = -1;

    /// <summary>What an axis says for a pixel of movement.</summary>
    private const float AxisPerPixel = 0.05f;

    private int getAxisInputIndex = NoFinger;

    /// <summary>The finger's movement in this frame along "Mouse X" or "Mouse Y".</summary>
    public float HandleAxisInputDelegate(string axisName)
    {
        var touch = UpdateFollowedFinger();
        if (touch is null)
        {
            return 0;
        }

        switch (axisName)
        {
            case "Mouse X":
                return touch.Value.Delta.X * AxisPerPixel;
            case "Mouse Y":
                return touch.Value.Delta.Y * AxisPerPixel;
            default:
                EngineLog.Error($"Input <{axisName}> not recognyzed.");
                return 0;
        }
    }

    private Touch? UpdateFollowedFinger()
    {
        var touches = Runtime.Current.Devices.Touches;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            var isFollowed = getAxisInputIndex == NoFinger
                ? touch.Phase == TouchPhase.Began && Runtime.Current.Canvases.FindAt(touch.Position) is null
                : touch.FingerId == getAxisInputIndex && !touch.IsOver;
            if (isFollowed)
            {
                getAxisInputIndex = touch.FingerId;
                return touch;
            }
        }

        getAxisInputIndex = NoFinger;
        return null;
    }
}
