using Zell.Engine.Animation;
using Zell.Engine.Canvas;

namespace Orvane.Flow;

/// <summary>Makes the button of its object known to <see cref="FlowButtonLogic"/>.</summary>
public sealed class FlowButtonConnector : DynamicDataAutoRegisteredBehaviour
{
    public override void RegisterDynamicData(IStateLogicInterface owner) =>
        owner.AddKeyedDynamicData(FlowButtonLogic.FlowButtonsKey, Owner.Name, Get<Button>(), lookInParent: false);
}

/// <summary>Makes the toggle of its object known to <see cref="FlowToggleLogic"/>.</summary>
public sealed class FlowToggleConnector : DynamicDataAutoRegisteredBehaviour
{
    public override void RegisterDynamicData(IStateLogicInterface owner) =>
        owner.AddKeyedDynamicData(FlowToggleLogic.TogglesKey, Owner.Name, Get<Toggle>(), lookInParent: false);
}

/// <summary>Makes the slider of its object known to <see cref="FlowSliderLogic"/>.</summary>
public sealed class FlowSliderConnector : DynamicDataAutoRegisteredBehaviour
{
    public override void RegisterDynamicData(IStateLogicInterface owner) =>
        owner.AddKeyedDynamicData(FlowSliderLogic.FlowSlidersKey, Owner.Name, Get<Slider>(), lookInParent: true);
}

/// <summary>Makes the text field of its object known to <see cref="FlowInputFieldLogic"/>.</summary>
public sealed class FlowInputFieldConnector : DynamicDataAutoRegisteredBehaviour
{
    public override void RegisterDynamicData(IStateLogicInterface owner) =>
        owner.AddKeyedDynamicData(FlowInputFieldLogic.FlowInputFieldsKey, Owner.Name, Get<TextField>(), lookInParent: true);
}

/// <summary>Makes the clips of its object known to <see cref="FlowAnimationPlayer"/>.</summary>
public sealed class FlowAnimationConnector : DynamicDataAutoRegisteredBehaviour
{
    public override void RegisterDynamicData(IStateLogicInterface owner) =>
        owner.AddKeyedDynamicData(FlowAnimationPlayer.AllAnimationsKey, Owner.Name, Get<ClipPlayer>(), lookInParent: false);
}
