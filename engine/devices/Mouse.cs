using System.Numerics;

namespace Zell.Engine.Devices;

public enum MouseButton
{
    Left,
    Middle,
    Right,
}

/// <summary>
/// The mouse, in pixels of the window, y up. A click within one frame counts as pressed and released. While its left button is
/// down it is a finger as well, so that whatever is made for touch works with it.
/// </summary>
public sealed class Mouse
{
    /// <summary>The number of that finger; no touch screen gives it.</summary>
    internal const long Finger = -1;

    private readonly Touches touches;
    private readonly bool[] held = new bool[3];
    private readonly bool[] pressed = new bool[3];
    private readonly bool[] released = new bool[3];

    internal Mouse(Touches touches) => this.touches = touches;

    /// <summary>False until the mouse was first seen: then it points at nothing.</summary>
    public bool IsPresent { get; private set; }

    /// <summary>Whether its pointer is in the way, as nobody uses it.</summary>
    public bool IsHidden { get; set; }

    public Vector2 Position { get; private set; }

    /// <summary>How far it moved in this frame, also while the window holds it.</summary>
    public Vector2 Delta { get; private set; }

    /// <summary>How far the wheel was turned in this frame, in notches; up is positive.</summary>
    public float Wheel { get; private set; }

    public bool IsHeld(MouseButton button) => held[(int)button];

    public bool WasPressed(MouseButton button) => pressed[(int)button];

    public bool WasReleased(MouseButton button) => released[(int)button];

    /// <summary>Told by whoever watches the real mouse.</summary>
    public void MoveTo(Vector2 position)
    {
        if (IsPresent)
        {
            Delta += position - Position;
        }

        Position = position;
        IsPresent = true;
        touches.Move(Finger, position);
    }

    /// <summary>The mouse moved while the window holds it in its place.</summary>
    public void MoveBy(Vector2 delta) => Delta += delta;

    public void Press(MouseButton button)
    {
        held[(int)button] = pressed[(int)button] = true;
        if (button == MouseButton.Left)
        {
            touches.Begin(Finger, Position);
        }
    }

    public void Release(MouseButton button)
    {
        released[(int)button] |= held[(int)button];
        held[(int)button] = false;
        if (button == MouseButton.Left)
        {
            touches.End(Finger, Position);
        }
    }

    public void Turn(float notches) => Wheel += notches;

    /// <summary>The mouse left the window.</summary>
    public void Leave() => IsPresent = false;

    internal void EndFrame()
    {
        Array.Clear(pressed);
        Array.Clear(released);
        Delta = default;
        Wheel = 0;
    }
}
