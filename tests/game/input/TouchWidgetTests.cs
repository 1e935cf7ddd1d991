/*
 * Sends fingers, and once the mouse, through the container to the slider and button, and checks
 * swipes with a separate gesture detector. The constructor fills the widgets while their area is
 * inactive, then wakes them and runs a frame. Sizes are given in canvas units, half the pixels
 * used for touches. Touch makes one change to a finger and runs a short frame, so widget state can
 * be read straight after it.
 */
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Tests.Canvas;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Input;

/// <summary>An area of 600 by 400 pixels in the lower left corner, with a slider of 200 and a button of 100 pixels in it.</summary>
public sealed class TouchWidgetTests : CanvasFixture
{
    private readonly InputWidgetContainer container;
    private readonly SteeringSliderWidget slider;
    private readonly ButtonWidget button;

    public TouchWidgetTests()
    {
        var area = Add<TouchArea>("area", 0, 0, 300, 200).Rect;
        area.Owner.SetActive(false);
        container = area.Owner.Add<InputWidgetContainer>();
        container.containerAreaRect = area;

        var root = RectTransform.Create("slider", area.Owner).PlaceAt(Vector2.Zero, new Vector2(100, 100), Vector2.Zero);
        slider = root.Owner.Add<SteeringSliderWidget>();
        // The bounds are 200 by 40 pixels on screen and keep the slider inside the area. The ends
        // at -50 and 50 lie 100 pixels from the middle, which is full steering.
        slider.widgetBoundsRect = Child(root, "bounds", 0, new Vector2(100, 20));
        slider.steeringWidgetView.sliderMinPosition = Child(root, "min", -50);
        slider.steeringWidgetView.sliderMaxPosition = Child(root, "max", 50);
        slider.steeringWidgetView.sliderPositionGfx = Child(root, "knob", 0);
        slider.steeringWidgetView.sliderBackgroundGfx = Child(root, "track", 0);

        var key = RectTransform.Create("button", area.Owner).PlaceAt(Vector2.Zero, new Vector2(250, 0), new Vector2(50, 50));
        button = key.Owner.Add<ButtonWidget>();
        button.widgetBoundsRect = key;
        area.Owner.SetActive(true);
        Runtime.RunFrame(0);
    }

    private Touches Touches => Runtime.Devices.Touches;

    [Fact]
    public void TheSliderComesToTheFingerSteersAndGoesHome()
    {
        var home = slider.Transform.Position;
        Touch(0, Touches.Begin, 300, 300);
        Assert.Equal((true, 0, new Vector2(300, 300)), (slider.IsPressed, slider.SteeringValue, Place()));
        Touch(0, Touches.Move, 250, 390);
        // 50 pixels left of the middle out of 100 gives -0.5. The height is ignored, and the
        // slider stays where the finger came down.
        Assert.Equal((-0.5f, new Vector2(300, 300)), (slider.SteeringValue, Place()));
        Assert.Equal(250, slider.steeringWidgetView.sliderPositionGfx.Position.X);
        // The finger lifts outside the area, and the press still has to end and the slider go
        // home.
        Touch(0, Touches.End, 900, 390);
        Assert.Equal((false, 0, home), (slider.IsPressed, slider.SteeringValue, slider.Transform.Position));
    }

    [Fact]
    public void AtTheEdgeTheSliderStaysInItsAreaAndSteersAtOnce()
    {
        Touch(0, Touches.Begin, 50, 10);
        // With 200 by 40 pixels of bounds the middle can come no nearer to the corner than (100,
        // 20). The finger at 50 is then 50 pixels left of it, hence -0.5.
        Assert.Equal((new Vector2(100, 20), -0.5f), (Place(), slider.SteeringValue));
    }

    [Fact]
    public void OneFingerAtATimeDrives()
    {
        // This point presses the button and the slider together, with one finger.
        Touch(7, Touches.Begin, 510, 10);
        Assert.True(button.IsPressed && slider.IsPressed);
        // While finger 7 is down, finger 8 may come, move and go without releasing anything.
        Touch(8, Touches.Begin, 100, 300);
        Touch(8, Touches.Move, 200, 300);
        Touch(8, Touches.End, 200, 300);
        Assert.True(button.IsPressed);
        // Finger 7 lifts far from the button, and both widgets are released all the same.
        Touch(7, Touches.End, 0, 300);
        Assert.False(button.IsPressed || slider.IsPressed);
        Touch(9, Touches.Begin, 100, 300);
        Assert.Equal((false, true), (button.IsPressed, slider.IsPressed));
    }

    [Fact]
    public void AFingerThatRestsOnTheScreenDrivesOnWhenTheControlsComeBack()
    {
        Touch(0, Touches.Begin, 300, 300);
        // Switching the container off releases the slider although the finger never left the
        // screen.
        container.Owner.SetActive(false);
        Assert.False(slider.IsPressed);
        container.Owner.SetActive(true);
        // The resting finger isn't taken up at once. The check stands before each frame, so the
        // press comes back in the fifth, after 0.05 seconds.
        for (var frame = 1; frame <= 5; frame++)
        {
            Assert.False(slider.IsPressed);
            Runtime.RunFrame(0.01f);
        }

        Assert.True(slider.IsPressed);
        Touch(0, Touches.Move, 350, 300);
        // The slider has centred on the resting finger at 300, so 50 pixels to the right are 0.5.
        Assert.Equal(0.5f, slider.SteeringValue);
        Touch(0, Touches.End, 350, 300);
        Assert.False(slider.IsPressed);
    }

    /// <summary>
    /// Distances are in canvas units. 70 in 0.19 seconds is still a swipe, 50 is too short and 70
    /// in 0.25 seconds too slow. A diagonal of (-70, -70) counts as down, not left.
    /// </summary>
    [Theory]
    [InlineData(5, 70, 0.13f, PlayerInputActions.Jump | PlayerInputActions.SpinUp)]
    [InlineData(-70, -70, 0.05f, PlayerInputActions.Turn180 | PlayerInputActions.SpinDown)]
    [InlineData(70, 5, 0.19f, PlayerInputActions.Turn90Right | PlayerInputActions.SpinRight)]
    [InlineData(-70, 5, 0.13f, PlayerInputActions.Turn90Left | PlayerInputActions.SpinLeft)]
    [InlineData(0, 50, 0.05f, PlayerInputActions.None)]
    [InlineData(0, 70, 0.25f, PlayerInputActions.None)]
    public void QuickSwipesAreActionsAndTapsThatSlipAreNot(float x, float y, float seconds, PlayerInputActions expected)
    {
        var swipes = new TouchSwipeInputActionsWidget { gesturesDetector = Root.Owner.Add<TouchGesturesDetector>(), Enabled = true };
        Touches.Begin(3, new Vector2(1000, 500));
        Runtime.RunFrame(0);
        Touches.End(3, new Vector2(1000, 500) + (new Vector2(x, y) * Runtime.Canvases.ScaleFactor));
        // The finger's end is taken in by this frame, so its length is the duration of the swipe.
        Runtime.RunFrame(seconds);
        // Reading doesn't use the actions up: a second call in the same frame gets them again, and
        // the next frame clears them.
        Assert.Equal((expected, expected), (swipes.ConsumeActions(), swipes.ConsumeActions()));
        Runtime.RunFrame(0);
        Assert.Equal(PlayerInputActions.None, swipes.ConsumeActions());
    }

    [Fact]
    public void WithoutATouchScreenTheMouseIsAFinger()
    {
        var swipes = new TouchSwipeInputActionsWidget { gesturesDetector = Root.Owner.Add<TouchGesturesDetector>(), Enabled = true };
        // 40 pixels are only 20 canvas units, too short for a swipe.
        Drag(100, 100, 140, 100);
        Assert.Equal(PlayerInputActions.None, swipes.ConsumeActions());
        Mouse.Press(MouseButton.Left);
        Runtime.RunFrame(0);
        Assert.True(slider.IsPressed);
        // Moving and releasing fall into one frame of 0.05 seconds, which makes this a quick
        // swipe, read as upwards.
        Mouse.MoveTo(new Vector2(280, 420));
        Mouse.Release(MouseButton.Left);
        Runtime.RunFrame(0.05f);
        Assert.Equal(PlayerInputActions.Jump | PlayerInputActions.SpinUp, swipes.ConsumeActions());
    }

    [Fact]
    public void LeftHandedPlayersHaveTheAreaOnTheRight()
    {
        container.SetLeftHanded(true);
        Assert.True(container.IsLeftHanded);
        // The area keeps its width of 600 pixels and now runs from 1960 to 2560.
        Assert.Equal(new Vector2(1960, 0), InputWidgetContainer.GetRectWorldBounds(container.containerAreaRect).Min);
    }

    /// <summary>
    /// x counts from the middle of the parent, so -50 and 50 lie evenly on both sides. Points that
    /// only mark a position need no size.
    /// </summary>
    private static RectTransform Child(RectTransform parent, string name, float x, Vector2 size = default) =>
        RectTransform.Create(name, parent.Owner).PlaceAt(new Vector2(0.5f), new Vector2(x, 0), size);

    /// <summary>
    /// The action is Begin, Move or End of the touches. The frame after it lets the widgets react
    /// before the caller checks them.
    /// </summary>
    private void Touch(int finger, Action<long, Vector2> act, float x, float y)
    {
        act(finger, new Vector2(x, y));
        Runtime.RunFrame(0.01f);
    }

    private Vector2 Place() => new(slider.Transform.Position.X, slider.Transform.Position.Y);
}
