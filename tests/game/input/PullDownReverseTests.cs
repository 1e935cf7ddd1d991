/*
 * Drives the reverse rail directly through OnPress, OnDrag and OnRelease, without touches, and
 * reads the slider's height, the direction and the last debug message. The constructor builds the
 * rail on an inactive object and wakes it once its positions are set. Local heights are half the
 * pixels on screen, so 250 and 200 mean 500 and 400.
 */
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Tests.Canvas;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Tests.Input;

/// <summary>A rail of 100 pixels, down from a height of 500.</summary>
public sealed class PullDownReverseTests : CanvasFixture
{
    private readonly PullDownReverseWidget rail;
    private readonly List<string> log = [];

    public PullDownReverseTests()
    {
        var area = Add<TouchArea>("area", 0, 0, 300, 400).Rect;
        area.Owner.Add<InputWidgetContainer>().containerAreaRect = area;
        var root = RectTransform.Create("rail", area.Owner);
        root.Owner.SetActive(false);
        rail = root.Owner.Add<PullDownReverseWidget>();
        rail.widgetBoundsRect = root;
        rail.reverseMinPosition = Place("top", 250);
        rail.reverseMaxPosition = Place("foot", 200);
        rail.steeringSliderRoot = Place("slider", 250);
        root.Owner.SetActive(true);
        Runtime.RunFrame(0);
        // Messages are collected from here on, and the tests look at the latest one.
        rail.OnDebugLog += log.Add;

        RectTransform Place(string name, float y) =>
            RectTransform.Create(name, area.Owner).PlaceAt(Vector2.Zero, new Vector2(100, y), Vector2.Zero);
    }

    private float SliderHeight => rail.steeringSliderRoot.Position.Y;

    /// <summary>
    /// The drags of (3, -4) and (5, -5) are also shorter than 7.5, yet the message is about their
    /// slant, so that check comes first. At the top only downward movement, -1, is allowed.
    /// </summary>
    [Theory]
    [InlineData(450, 0, -12, "--OK-- deltaY : 12.00, minDeltaY : 7.50")]
    [InlineData(450, 0, -5, "not enough deltaY : 5.00, minDeltaY : 7.50")]
    [InlineData(450, 3, -4, "not Vertical enough : verticalDrag : 1, min : 2")]
    [InlineData(450, 5, -5, "not Vertical")]
    [InlineData(450, 0, 12, "not allowed dir! allowedDir : -1 , currDir : 1")]
    public void OnlyClearPullsMoveTheSlider(float y, float deltaX, float deltaY, string reason)
    {
        rail.OnPress(new Vector2(0, 500));
        rail.OnDrag(new Vector2(0, y), new Vector2(deltaX, deltaY));
        Assert.Equal(reason, log[^1]);
        // An accepted pull of 12 moves the slider by 30, because it also catches up with the
        // finger at 450. A refused one leaves it at 500.
        Assert.Equal(reason.StartsWith("--OK--") ? 470 : 500, SliderHeight, 1e-3f);
    }

    [Fact]
    public void TheDirectionChangesOnlyAtTheEndsOfTheRail()
    {
        // The finger starts above the rail and goes below its foot, but the slider stops at 400.
        // The direction is checked before each pull: it is still forwards after three and turns
        // with the fourth.
        rail.OnPress(new Vector2(0, 520));
        for (var pull = 0; pull < 4; pull++)
        {
            Assert.False(rail.IsReversing);
            rail.OnDrag(new Vector2(0, 390), new Vector2(0, -30));
        }

        Assert.Equal((true, 400), (rail.IsReversing, MathF.Round(SliderHeight)));
        for (var pull = 0; pull < 4; pull++)
        {
            Assert.True(rail.IsReversing);
            rail.OnDrag(new Vector2(0, 510), new Vector2(0, 30));
        }

        Assert.False(rail.IsReversing);
        rail.OnRelease(default);
        // A press at the foot reverses at once, without any drag. Release puts the slider back at
        // 500 and the direction forwards.
        rail.OnPress(new Vector2(0, 400));
        Assert.True(rail.IsReversing);
        rail.OnRelease(default);
        Assert.Equal((false, 500), (rail.IsReversing, SliderHeight));
    }

    [Fact]
    public void TheSliderCanFollowTheMovementInsteadOfTheFinger()
    {
        // Without catching up only the drag's own 40 pixels count: 500 - 40 = 460, although the
        // finger is already at 300.
        rail.toReverseConfiguration.maxCatchUpPercent = 0;
        rail.OnPress(new Vector2(0, 500));
        rail.OnDrag(new Vector2(0, 300), new Vector2(0, -40));
        Assert.Equal(460, SliderHeight, 1e-3f);
    }
}
