using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Input;

/// <summary>Steers by where the finger is. It comes to the finger when one lands, and returns to its place afterwards.</summary>
public sealed class SteeringSliderWidget : InputWidget
{
    public SteeringSliderWidgetView steeringWidgetView = new();

    public bool setVerticalPositionOnPress = true;
    public bool setHorizontalPositionOnPress = true;
    public bool setVerticalPositionOnDrag;

    private RectTransform sliderRoot = null!;
    private Vector2 rootAnchoredPosition;
    private float steeringValue;

    public float SteeringValue
    {
        get => steeringValue;
        private set
        {
            steeringValue = Scalar.Clamp(value, -1, 1);
            steeringWidgetView.UpdateSliderPosition(steeringValue);
        }
    }

    public bool IsPressed { get; private set; }

    public bool Visible
    {
        get => steeringWidgetView.Visible;
        internal set => steeringWidgetView.Visible = value;
    }

    public override bool UseWidgetRectAsTouchFilter => false;

    /// <summary>Where a widget that comes to the finger like this one belongs.</summary>
    public Vector2 PlaceOnPress(Vector2 screenPosition, RectTransform widget) => new(
        setHorizontalPositionOnPress ? screenPosition.X : widget.Position.X,
        setVerticalPositionOnPress ? screenPosition.Y : widget.Position.Y);

    public override void OnPress(Vector2 screenPosition)
    {
        MoveTo(PlaceOnPress(screenPosition, sliderRoot));
        SteeringValue = steeringWidgetView.GetSteeringValue(screenPosition);
        IsPressed = true;
    }

    public override void OnDrag(Vector2 screenPosition, Vector2 delta)
    {
        SteeringValue = steeringWidgetView.GetSteeringValue(screenPosition);
        if (setVerticalPositionOnDrag)
        {
            MoveTo(new Vector2(sliderRoot.Position.X, screenPosition.Y));
        }
    }

    public override void OnRelease(Vector2 screenPosition) => OnCancel();

    public override void OnCancel()
    {
        sliderRoot.AnchoredPosition = rootAnchoredPosition;
        SteeringValue = 0;
        IsPressed = false;
    }

    protected override void OnAwake()
    {
        sliderRoot = (RectTransform)Transform;
        rootAnchoredPosition = sliderRoot.AnchoredPosition;
    }

    private void MoveTo(Vector2 screenPosition) =>
        sliderRoot.Position = new Vector3(ClampPositionInsideContainerRect(screenPosition), sliderRoot.Position.Z);
}
