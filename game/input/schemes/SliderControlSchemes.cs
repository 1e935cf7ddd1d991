namespace Zell.Clankers.Input;

/// <summary>
/// Driving with a finger: it steers by sideways movement, and lifting it brakes. Swipes jump, turn and spin; a button fires the
/// gadget.
/// </summary>
public abstract class SliderBaseControlScheme : ControlSchemeBehaviour
{
    public SliderBaseControlSchemeConfiguration configuration = new();
    public SteeringSliderWidget steeringSliderWidget = null!;
    public TouchSwipeInputActionsWidget swipeInputActionsWidget = new();
    public ButtonWidget gadgetButtonWidget = null!;

    public override float SteeringValue => configuration.SteeringValue(steeringSliderWidget.SteeringValue);

    public override bool Brake => !steeringSliderWidget.IsPressed;

    public override bool Gadget => gadgetButtonWidget.IsPressed;

    public override PlayerInputActions Actions => swipeInputActionsWidget.ConsumeActions();

    public override void Init() => EnableWidgets(false);

    public override void StartControlScheme()
    {
        base.StartControlScheme();
        EnableWidgets(true);
    }

    public override void ExitControlScheme()
    {
        base.ExitControlScheme();
        EnableWidgets(false);
    }

    public override void UpdateControlScheme(float deltaTime)
    {
    }

    protected virtual void EnableWidgets(bool enabled)
    {
        steeringSliderWidget.Enabled = enabled;
        swipeInputActionsWidget.Enabled = enabled;
        gadgetButtonWidget.Enabled = enabled;
    }
}

/// <summary>The vehicle only drives forwards.</summary>
public sealed class SliderNoReverseControlScheme : SliderBaseControlScheme
{
    public override float ThrottleValue => steeringSliderWidget.IsPressed ? 1 : 0;
}

/// <summary>A widget of its own says when the vehicle goes backwards.</summary>
public abstract class SliderWithReverseProviderControlScheme<T> : SliderBaseControlScheme where T : InputWidget, IReverseProvider
{
    public T reverseProvider = null!;

    public override float ThrottleValue => !steeringSliderWidget.IsPressed ? 0 : reverseProvider.IsReversing ? -1 : 1;

    protected override void EnableWidgets(bool enabled)
    {
        base.EnableWidgets(enabled);
        reverseProvider.Enabled = enabled;
    }
}

public sealed class SliderWithReverseButtonControlScheme : SliderWithReverseProviderControlScheme<ReverseButtonWidget>;

public sealed class SliderWithReverseBottomAreaControlScheme : SliderWithReverseProviderControlScheme<ReverseBottomAreaWidget>;

public sealed class SliderWithPullDownToReverseControlScheme : SliderWithReverseProviderControlScheme<PullDownReverseWidget>;
