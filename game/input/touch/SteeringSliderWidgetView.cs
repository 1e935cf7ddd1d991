using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Input;

/// <summary>What a steering slider looks like: a knob on a track.</summary>
[Authored]
public sealed class SteeringSliderWidgetView
{
    public RectTransform sliderPositionGfx = null!;
    public RectTransform sliderBackgroundGfx = null!;

    /// <summary>Where the knob is when the slider steers full left.</summary>
    public RectTransform sliderMinPosition = null!;

    /// <summary>Where the knob is when the slider steers full right.</summary>
    public RectTransform sliderMaxPosition = null!;

    public float SliderWidth => sliderMaxPosition.Position.X - sliderMinPosition.Position.X;

    public bool PositionVisible
    {
        get => sliderPositionGfx.Owner.IsActive;
        internal set => sliderPositionGfx.Owner.SetActive(value);
    }

    public bool BackgroundVisible
    {
        get => sliderBackgroundGfx.Owner.IsActive;
        internal set => sliderBackgroundGfx.Owner.SetActive(value);
    }

    public bool Visible
    {
        get => PositionVisible || BackgroundVisible;
        internal set => PositionVisible = BackgroundVisible = value;
    }

    /// <summary>The steering that a finger at this point means.</summary>
    public float GetSteeringValue(Vector2 screenPosition) =>
        Scalar.Lerp(-1, 1, (screenPosition.X - sliderMinPosition.Position.X) / SliderWidth);

    public void UpdateSliderPosition(float steeringValue) =>
        sliderPositionGfx.Position = Vectors.Lerp(sliderMinPosition.Position, sliderMaxPosition.Position, (steeringValue + 1) * 0.5f);
}
