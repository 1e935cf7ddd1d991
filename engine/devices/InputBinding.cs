using Zell.Engine.Content;

namespace Zell.Engine.Devices;

/// <summary>What moves an action: a control, or one control against another, as in "right trigger minus left trigger".</summary>
[Authored]
public sealed class InputBinding
{
    public GamepadControl Control { get; set; }

    /// <summary>Counts against the first one.</summary>
    public GamepadControl? Against { get; set; }

    /// <summary>Up to here the control counts as untouched; from here on its value grows from 0.</summary>
    public float DeadZone { get; set; } = 0.15f;

    internal float Read(Gamepad gamepad)
    {
        var value = gamepad[Control] - (Against is { } against ? gamepad[against] : 0);
        var beyond = MathF.Abs(value) - DeadZone;
        return beyond <= 0 ? 0 : MathF.CopySign(MathF.Min(1, beyond / (1 - DeadZone)), value);
    }
}
