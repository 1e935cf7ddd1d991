namespace Zell.Engine.Devices;

/// <summary>What the player has in his hands, as far as the screen goes by it: which keys it names, and how large things are.</summary>
public enum DeviceKind
{
    /// <summary>And mouse.</summary>
    Keyboard,
    Gamepad,
    Touch,
}

/// <summary>What is printed on the buttons of a gamepad.</summary>
public enum GamepadMarks
{
    /// <summary>A below, B to the right, RB.</summary>
    Letters,

    /// <summary>B below, A to the right, ZR.</summary>
    SwappedLetters,

    /// <summary>Cross, circle, R1.</summary>
    Shapes,
}
