using System.Numerics;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>Notices quick swipes anywhere on the screen, whatever else the finger does there.</summary>
public sealed class TouchGesturesDetector : Behaviour
{
    /// <summary>In seconds.</summary>
    public float swipeGestureMaxTime = 0.2f;

    /// <summary>In units: a finger that taps slips less.</summary>
    public float swipeGestureMinDelta = 60;

    private readonly Dictionary<int, (Vector2 Position, double Time)> beginnings = [];

    /// <summary>Tells the direction: one of (1, 0), (-1, 0), (0, 1) and (0, -1).</summary>
    public event Action<Vector2>? OnSwipeGestureDetected;

    protected override void OnUpdate()
    {
        var touches = Runtime.Current.Devices.Touches;
        for (var index = 0; index < touches.Count; index++)
        {
            var touch = touches[index];
            if (touch.Phase == TouchPhase.Began)
            {
                beginnings[touch.FingerId] = (touch.Position, Runtime.Current.Time.Now);
            }
            else if (touch.IsOver && beginnings.TryGetValue(touch.FingerId, out var beginning))
            {
                Detect(touch.Position - beginning.Position, (float)(Runtime.Current.Time.Now - beginning.Time));
            }
        }
    }

    private void Detect(Vector2 way, float time)
    {
        if (time <= swipeGestureMaxTime && way.Length() >= swipeGestureMinDelta * Runtime.Current.Canvases.ScaleFactor)
        {
            OnSwipeGestureDetected?.Invoke(MathF.Abs(way.X) > MathF.Abs(way.Y)
                ? new Vector2(Scalar.Sign(way.X), 0)
                : new Vector2(0, Scalar.Sign(way.Y)));
        }
    }
}
