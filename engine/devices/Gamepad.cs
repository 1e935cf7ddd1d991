namespace Zell.Engine.Devices;

/// <summary>What a player moves on a gamepad. Sticks go from -1 to 1, right and up; all others from 0 to 1.</summary>
public enum GamepadControl
{
    LeftStickX, LeftStickY, RightStickX, RightStickY,
    LeftTrigger, RightTrigger, LeftShoulder, RightShoulder,
    LowerButton, RightButton, LeftButton, UpperButton,
    PadUp, PadDown, PadLeft, PadRight,
    LeftStickPress, RightStickPress, Menu, View,
}

/// <summary>A gamepad. A button pressed and released within one frame stays down for that frame.</summary>
public sealed class Gamepad
{
    private static readonly int ControlCount = Enum.GetValues<GamepadControl>().Length;

    private readonly float[] values = new float[ControlCount];
    private readonly float[] latest = new float[ControlCount];
    private readonly bool[] isNew = new bool[ControlCount];

    internal Gamepad(long number) => Number = number;

    /// <summary>The number that the system gave it.</summary>
    public long Number { get; }

    public float this[GamepadControl control] => values[(int)control];

    /// <summary>Told by whoever watches the real gamepad.</summary>
    public void Set(GamepadControl control, float value)
    {
        var at = (int)control;
        latest[at] = value;
        if (value != 0 || !isNew[at])
        {
            isNew[at] |= values[at] == 0;
            values[at] = value;
        }
    }

    internal void EndFrame()
    {
        Array.Clear(isNew);
        latest.CopyTo(values, 0);
    }
}
