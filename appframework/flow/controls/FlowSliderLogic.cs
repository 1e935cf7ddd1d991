/*
 * Passes a slider's changes to derived logic between entering and leaving the state; the base
 * class finds the slider by name.
 */
using Zell.Engine.Canvas;

namespace Orvane.Flow;

/// <summary>Base of logic that follows a slider.</summary>
public abstract class FlowSliderLogic() : FlowControlLogic<Slider>(FlowSlidersKey, nameof(FlowSliderConnector), "slider")
{
    public const string FlowSlidersKey = "FlowSliders";

    /// <summary>The name of the slider's object.</summary>
    [StateConfig]
    public string SliderName { get; set; } = "";

    protected override string ControlName => SliderName;

    protected abstract void OnValueChanged(float value);

    protected override void Listen(Slider control) => control.Changed += OnValueChanged;

    /// <summary>
    /// Must mirror Listen, or the slider would go on calling a state already left.
    /// </summary>
    protected override void StopListening(Slider control) => control.Changed -= OnValueChanged;
}
