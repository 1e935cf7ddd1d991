using Zell.Engine.Canvas;

namespace Orvane.Flow;

/// <summary>Base of logic that follows a text field.</summary>
public abstract class FlowInputFieldLogic() : FlowControlLogic<TextField>(FlowInputFieldsKey, nameof(FlowInputFieldConnector), "inputField")
{
    public const string FlowInputFieldsKey = "FlowInputFields";

    /// <summary>The name of the field's object.</summary>
    [StateConfig]
    public string InputFieldName { get; set; } = "";

    protected override string ControlName => InputFieldName;

    protected abstract void OnValueChanged(string value);

    /// <summary>The player has finished writing.</summary>
    protected abstract void OnEndEdit(string value);

    protected override void Listen(TextField control)
    {
        control.Changed += OnValueChanged;
        control.Ended += OnEndEdit;
    }

    protected override void StopListening(TextField control)
    {
        control.Changed -= OnValueChanged;
        control.Ended -= OnEndEdit;
    }
}
