using Zell.Engine.Canvas;

namespace Orvane.Flow;

/// <summary>Leaves through the first output port when its toggle is switched on, and through the second when it is switched off.</summary>
[NumInputs(1)]
[NumOutputs(2)]
public class FlowToggleLogic() : FlowControlLogic<Toggle>(TogglesKey, nameof(FlowToggleConnector), "toggle")
{
    public const string TogglesKey = "FlowToggles";

    /// <summary>The name of the toggle's object.</summary>
    [StateConfig]
    public string ToggleName { get; set; } = "";

    protected override string ControlName => ToggleName;

    protected virtual void OnToggleChanged(bool toggled) => StateSendSignal(toggled ? 0 : 1);

    protected override void Listen(Toggle control) => control.Changed += OnToggleChanged;

    protected override void StopListening(Toggle control) => control.Changed -= OnToggleChanged;
}
