using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Clankers.Input;

/// <summary>The fingers on the screen. Where no screen can be touched, the pressed mouse is one, under its pointer id.</summary>
internal static class ScreenFingers
{
    public static int Count => Touches.Count + (IsMousePressed ? 1 : 0);

    private static Touches Touches => Runtime.Current.Devices.Touches;

    private static Mouse Mouse => Runtime.Current.Devices.Mouse;

    private static bool IsMousePressed => !Touches.IsPresent && Touches.Count == 0
        && (Mouse.IsHeld(MouseButton.Left) || Mouse.WasPressed(MouseButton.Left) || Mouse.WasReleased(MouseButton.Left));

    public static Touch Get(int index) => index < Touches.Count ? Touches[index] : new Touch(PointerEvent.MouseId, MousePhase(), Mouse.Position, Mouse.Delta);

    private static TouchPhase MousePhase() =>
        Mouse.WasPressed(MouseButton.Left) ? TouchPhase.Began
        : Mouse.WasReleased(MouseButton.Left) ? TouchPhase.Ended
        : Mouse.Delta == default ? TouchPhase.Stationary : TouchPhase.Moved;
}
