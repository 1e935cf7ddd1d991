namespace Zell.Engine.Devices;

/// <summary>What is printed on keys and buttons, short enough for the picture of a key.</summary>
public static class ControlNames
{
    private static readonly string[] Keys = [.. Enum.GetNames<Key>().Select(name => name.Replace("Digit", ""))];

    private static readonly Dictionary<Key, string> ShortKeys = new()
    {
        [Key.Return] = "Enter", [Key.Escape] = "Esc", [Key.Left] = "←", [Key.Right] = "→", [Key.Up] = "↑", [Key.Down] = "↓",
    };

    private static readonly Dictionary<GamepadControl, string[]> Buttons = new()
    {
        [GamepadControl.LeftTrigger] = ["LT", "ZL", "L2"],
        [GamepadControl.RightTrigger] = ["RT", "ZR", "R2"],
        [GamepadControl.LeftShoulder] = ["LB", "L", "L1"],
        [GamepadControl.RightShoulder] = ["RB", "R", "R1"],
        [GamepadControl.LowerButton] = ["A", "B", "✕"],
        [GamepadControl.RightButton] = ["B", "A", "○"],
        [GamepadControl.LeftButton] = ["X", "Y", "□"],
        [GamepadControl.UpperButton] = ["Y", "X", "△"],
        [GamepadControl.LeftStickX] = ["L stick", "L stick", "L stick"],
        [GamepadControl.RightStickX] = ["R stick", "R stick", "R stick"],
        [GamepadControl.PadLeft] = ["←", "←", "←"],
        [GamepadControl.PadRight] = ["→", "→", "→"],
        [GamepadControl.View] = ["View", "-", "Share"],
        [GamepadControl.Menu] = ["Menu", "+", "Options"],
    };

    public static string Of(Key key) => ShortKeys.GetValueOrDefault(key) ?? Keys[(int)key];

    public static string Of(GamepadControl control, GamepadMarks marks) =>
        Buttons.TryGetValue(control, out var names) ? names[(int)marks] : control.ToString();
}
