using System.Numerics;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Input;

/// <summary>Says whether the vehicle goes backwards.</summary>
public interface IReverseProvider
{
    bool IsReversing { get; }
}

/// <summary>Drives backwards while it is held. It comes to the finger like the slider, and takes the slider's place meanwhile.</summary>
public sealed class ReverseButtonWidget : InputWidget, IReverseProvider
{
    public Graphic buttonImage = null!;
    public SteeringSliderWidget steeringSliderWidget = null!;

    /// <summary>A second slider, shown instead of the steering slider, whose steering it follows.</summary>
    public SteeringSliderWidgetView steeringWidgetViewWhileReverse = new();

    private RectTransform rootRectTransform = null!;
    private Vector2 initialAnchoredPosition;

    public bool IsReversing { get; private set; }

    public override bool UseWidgetRectAsTouchFilter => true;

    public override void OnPress(Vector2 screenPosition)
    {
        SetReversing(true);
        var place = steeringSliderWidget.PlaceOnPress(screenPosition, rootRectTransform);
        rootRectTransform.Position = new Vector3(ClampPositionInsideContainerRect(place), rootRectTransform.Position.Z);
        steeringWidgetViewWhileReverse.UpdateSliderPosition(steeringSliderWidget.SteeringValue);
    }

    public override void OnDrag(Vector2 screenPosition, Vector2 delta) =>
        steeringWidgetViewWhileReverse.UpdateSliderPosition(steeringSliderWidget.SteeringValue);

    public override void OnRelease(Vector2 screenPosition) => OnCancel();

    public override void OnCancel()
    {
        SetReversing(false);
        rootRectTransform.AnchoredPosition = initialAnchoredPosition;
    }

    protected override void OnAwake()
    {
        rootRectTransform = (RectTransform)Transform;
        initialAnchoredPosition = rootRectTransform.AnchoredPosition;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        buttonImage.Owner.SetActive(true);
        steeringWidgetViewWhileReverse.Visible = false;
    }

    private void SetReversing(bool isReversing)
    {
        IsReversing = isReversing;
        steeringWidgetViewWhileReverse.Visible = isReversing;
        steeringSliderWidget.Visible = !isReversing;
        buttonImage.Owner.SetActive(!isReversing);
    }
}
