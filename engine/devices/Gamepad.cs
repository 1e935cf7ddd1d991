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
    private readonly float[] before = new float[ControlCount];
    private readonly bool[] isNew = new bool[ControlCount];

    internal Gamepad(long number) => Number = number;

    /// <summary>The number that the system gave it.</summary>
    public long Number { get; }

    /// <summary>What is printed on it.</summary>
    public GamepadMarks Marks { get; set; }

    public float this[GamepadControl control] => values[(int)control];

    /// <summary>Whether the control went beyond that value in this frame, on either side. One that rests there doesn't.</summary>
    public bool WasPushed(GamepadControl control, float beyond) =>
        MathF.Abs(values[(int)control]) > beyond && MathF.Abs(before[(int)control]) <= beyond;

    /// <summary>Whether that happened to any of its controls.</summary>
    public bool WasAnyPushed(float beyond)
    {
        for (var control = 0; control < ControlCount; control++)
        {
            if (WasPushed((GamepadControl)control, beyond))
            {
                return true;
            }
        }

        return false;
    }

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
        values.CopyTo(before, 0);
        latest.CopyTo(values, 0);
    }
}
