using System.Numerics;

namespace Zell.Engine.Devices;

/// <summary>
/// The fingers on the screen. Each is seen to begin in one frame and to move or end in a later one, however fast it was; then it
/// is gone.
/// </summary>
public sealed class Touches
{
    private readonly List<Finger> fingers = [];

    public int Count => fingers.Count;

    /// <summary>Whether one came down in this frame that is a finger indeed, not the mouse.</summary>
    public bool WasTouched => fingers.Exists(static finger => finger.Number != Mouse.Finger && finger.Shown.Phase == TouchPhase.Began);

    /// <summary>The touches in the order in which they began.</summary>
    public Touch this[int index] => fingers[index].Shown;

    /// <summary>Told by whoever watches the real screen, which has numbers of its own for fingers.</summary>
    public void Begin(long finger, Vector2 position)
    {
        Cancel(finger);
        var id = 0;
        while (fingers.Exists(known => known.Shown.FingerId == id))
        {
            id++;
        }

        fingers.Add(new Finger(finger, new Touch(id, TouchPhase.Began, position, default)));
    }

    public void Move(long finger, Vector2 position) => Find(finger)?.MoveTo(position);

    public void End(long finger, Vector2 position)
    {
        if (Find(finger) is { } found)
        {
            found.MoveTo(position);
            found.End(TouchPhase.Ended);
        }
    }

    public void Cancel(long finger) => Find(finger)?.End(TouchPhase.Cancelled);

    /// <summary>The system took all fingers, such as when the program goes to the background.</summary>
    public void CancelAll()
    {
        foreach (var finger in fingers)
        {
            finger.End(TouchPhase.Cancelled);
        }
    }

    internal void EndFrame()
    {
        for (var i = fingers.Count - 1; i >= 0; i--)
        {
            if (fingers[i].Shown.IsOver)
            {
                fingers.RemoveAt(i);
            }
            else
            {
                fingers[i].BeginFrame();
            }
        }
    }

    private Finger? Find(long number)
    {
        foreach (var finger in fingers)
        {
            if (finger.Number == number && finger.CanChange)
            {
                return finger;
            }
        }

        return null;
    }

    /// <summary>What a finger did is shown at once, but what follows its beginning waits for the next frame.</summary>
    private sealed class Finger(long number, Touch shown)
    {
        private Vector2 latest = shown.Position;
        private TouchPhase? end;

        public long Number => number;

        public Touch Shown { get; private set; } = shown;

        public bool CanChange => end is null;

        public void MoveTo(Vector2 position)
        {
            latest = position;
            if (Shown.Phase != TouchPhase.Began)
            {
                Follow();
            }
        }

        public void End(TouchPhase phase)
        {
            end ??= phase;
            if (Shown.Phase != TouchPhase.Began)
            {
                Follow();
            }
        }

        public void BeginFrame()
        {
            Shown = Shown with { Phase = TouchPhase.Stationary, Delta = default };
            Follow();
        }

        private void Follow()
        {
            var moved = latest != Shown.Position;
            Shown = Shown with
            {
                Phase = end ?? (moved ? TouchPhase.Moved : Shown.Phase),
                Delta = Shown.Delta + latest - Shown.Position,
                Position = latest,
            };
        }
    }
}
