/*
 * Draws values as text, switches, choices and sliders. Each Draw asks for the current value
 * afresh, so a change made elsewhere shows the next time. Toggle and dropdown hand a click to
 * DoLater, while the slider calls its handler at once, during drawing.
 */
using System.Globalization;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Debugging;

/// <summary>A value to read.</summary>
public sealed class CommandLabelUI(string labelText, ICMDValueProvider valueProvider) : CommandWidgetUI
{
    private object? lastValue;
    private string? label;

    /// <summary>Brings the new text.</summary>
    public event Action<string>? OnValueChanged;

    public override void Draw(ImmediateGui gui)
    {
        var value = valueProvider.Value;
        // The null test covers the first draw, when a value of null would equal lastValue. Equals
        // compares boxed values by content, where != would compare references.
        if (label is null || !Equals(value, lastValue))
        {
            lastValue = value;
            label = string.Create(CultureInfo.InvariantCulture, $"{labelText}: {value}");
            OnValueChanged?.Invoke(label);
        }

        gui.Label(label);
    }
}

/// <summary>A switch.</summary>
public sealed class CommandToggleUI(string label, ICMDValueProvider valueProvider, Action<bool> OnValueChanged) : CommandWidgetUI
{
    private readonly string on = $"[x] {label}";
    private readonly string off = $"[  ] {label}";

    public override void Draw(ImmediateGui gui)
    {
        var isOn = (bool)valueProvider.Value!;
        if (gui.Button(isOn ? on : off))
        {
            DoLater(() => OnValueChanged(!isOn));
        }
    }
}

/// <summary>One of several values. Each click takes the next.</summary>
public sealed class CommandDropdownUI(string label, ICMDValueProvider valueProvider, Action<int> OnValueChanged) : CommandWidgetUI
{
    private string[] options = [];
    private int[] values = [];

    /// <summary>What can be chosen: numbers, with the words for them.</summary>
    public void SetOptions(int[] values, string[] options) =>
        (this.values, this.options) = (values, Array.ConvertAll(options, option => $"{label}: {option}"));

    public override void Draw(ImmediateGui gui)
    {
        // A value outside the list gives -1: the bare label is shown, and with three values a
        // click picks (-1 + 1) % 3 = 0, the first. From the last, (2 + 1) % 3 = 0 leads back there
        // too.
        var chosen = Array.IndexOf(values, (int)valueProvider.Value!);
        if (gui.Button(chosen < 0 ? label : options[chosen]))
        {
            DoLater(() => OnValueChanged(values[(chosen + 1) % values.Length]));
        }
    }
}

/// <summary>A number between two others.</summary>
public sealed class CommandSliderUI(string label, Func<float> valueProvider, Action<float> OnValueChanged) : CommandWidgetUI
{
    private float min;
    private float max = 1;
    private bool isWhole;
    /// <summary>
    /// NaN equals no number, so the first draw formats the text whatever the value is.
    /// </summary>
    private float lastValue = float.NaN;
    private string valueText = "";

    public void SetSliderParams(float min, float max, bool wholeNumbers) => (this.min, this.max, isWhole) = (min, max, wholeNumbers);

    public override void Draw(ImmediateGui gui)
    {
        var value = valueProvider();
        if (value != lastValue)
        {
            lastValue = value;
            valueText = string.Create(CultureInfo.InvariantCulture, $"{label}: {value:0.##}");
        }

        gui.Label(valueText);
        // The slider gets a value within its range, while the text above it still shows the real
        // one.
        var shown = Scalar.Clamp(value, min, max);
        var moved = gui.Slider(shown, min, max);
        var chosen = MathF.Round(moved, isWhole ? 0 : 1);
        // Both tests are needed. A value of 0.25 that nobody moves would round to 0.2 and be
        // overwritten without the first; a move from 0.5 to 0.52 rounds back to 0.5, and the
        // second stops the needless call.
        if (moved != shown && chosen != value)
        {
            OnValueChanged(chosen);
        }
    }
}
