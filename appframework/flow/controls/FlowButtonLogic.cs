using Zell.Engine.Canvas;

namespace Orvane.Flow;

/// <summary>Leaves through the first output port when its button is clicked.</summary>
[NumInputs(1)]
[NumOutputs(1)]
public class FlowButtonLogic() : FlowControlLogic<Button>(FlowButtonsKey, nameof(FlowButtonConnector), "button")
{
    public const string FlowButtonsKey = "FlowButtons";

    /// <summary>The name of the button's object.</summary>
    [StateConfig]
    public string ButtonName { get; set; } = "";

    protected override string ControlName => ButtonName;

    protected virtual void OnButtonClicked() => StateSendSignal(0);

    protected override void Listen(Button control) => control.Clicked += OnButtonClicked;

    protected override void StopListening(Button control) => control.Clicked -= OnButtonClicked;
}
