using System.Numerics;

namespace Zell.Engine.Devices;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>The system took the finger away from the game.</summary>
    Cancelled,
}

/// <summary>A finger on the screen, as it is in this frame. Positions are pixels, y up.</summary>
/// <param name="FingerId">A small number, free again once the finger is gone.</param>
/// <param name="Phase">What it did since the last frame.</param>
/// <param name="Position">Where it is.</param>
/// <param name="Delta">How far it moved since the last frame.</param>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 Delta)
{
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Cancelled;
}
