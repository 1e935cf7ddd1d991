namespace Zell.Clankers.Input;

/// <summary>
/// What a vehicle does once, in the tick in which it is asked. A gesture often asks for a move on the ground and one in the air.
/// </summary>
[Flags]
public enum PlayerInputActions
{
    None = 0,
    Jump = 1,
    Turn180 = 2,
    Turn90Right = 4,
    Turn90Left = 8,
    SpinUp = 16,
    SpinDown = 32,
    SpinRight = 64,
    SpinLeft = 128,
}
