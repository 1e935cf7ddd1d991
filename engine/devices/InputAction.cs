using Zell.Engine.Content;

namespace Zell.Engine.Devices;

public enum InputPhase
{
    /// <summary>The value left 0.</summary>
    Started,

    /// <summary>The value is another one than before; also said right after the start.</summary>
    Performed,

    /// <summary>The value is 0 again.</summary>
    Cancelled,
}

/// <summary>What the listeners of an action hear.</summary>
public readonly record struct InputChange(InputAction Action, InputPhase Phase, float Value);

/// <summary>Something that a player does, by name and apart from the controls that do it. It speaks only while it is enabled.</summary>
[Authored]
public sealed class InputAction
{
    public event Action<InputChange>? Started;

    public event Action<InputChange>? Performed;

    public event Action<InputChange>? Cancelled;

    public string Name { get; set; } = "";

    /// <summary>Any of them moves the action; the one moved farthest counts.</summary>
    public List<InputBinding> Bindings { get; set; } = [];

    public float Value { get; private set; }

    public bool IsEnabled { get; private set; }

    public void Enable()
    {
        if (!IsEnabled)
        {
            IsEnabled = true;
            Runtime.Current.Devices.Watch(this);
        }
    }

    /// <summary>An action that is under way is cancelled first.</summary>
    public void Disable()
    {
        IsEnabled = false;
        Become(0);
    }

    internal void Read(IReadOnlyList<Gamepad> gamepads)
    {
        var value = 0f;
        for (var pad = 0; pad < gamepads.Count; pad++)
        {
            for (var i = 0; i < Bindings.Count; i++)
            {
                var moved = Bindings[i].Read(gamepads[pad]);
                value = MathF.Abs(moved) > MathF.Abs(value) ? moved : value;
            }
        }

        Become(value);
    }

    private void Become(float value)
    {
        if (value == Value)
        {
            return;
        }

        var began = Value == 0;
        Value = value;
        if (value == 0)
        {
            Cancelled?.Invoke(new InputChange(this, InputPhase.Cancelled, 0));
            return;
        }

        if (began)
        {
            Started?.Invoke(new InputChange(this, InputPhase.Started, value));
        }

        Performed?.Invoke(new InputChange(this, InputPhase.Performed, value));
    }
}
