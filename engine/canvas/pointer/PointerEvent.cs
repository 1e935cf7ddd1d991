using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>A finger or the mouse on the interface. The same object goes through everything from its press to its release.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger's number, 0 or more; a pressed mouse button is a finger too. See <see cref="Devices.Touch.FingerId"/>.</summary>
    public int PointerId { get; init; }

    /// <summary>Where it is, in pixels, y up.</summary>
    public Vector2 Position { get; set; }

    /// <summary>How far it moved since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>
    /// Whether a drag begins only after some way, so that a trembling finger can still click. Switch it off on the potential drag.
    /// </summary>
    public bool UsesDragThreshold { get; set; } = true;

    public bool IsDragging { get; internal set; }

    /// <summary>Set by who acted on the event, so that others may leave it alone.</summary>
    public bool IsUsed { get; private set; }

    /// <summary>What was pressed; none when the press hit nothing.</summary>
    public SceneObject? Pressed { get; internal set; }

    public void Use() => IsUsed = true;

    internal void Renew() => IsUsed = false;
}
