using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Input;

/// <summary>How the steering slider feels.</summary>
public sealed class SliderBaseControlSchemeConfiguration : DataAsset
{
    /// <summary>The steering for each position of the slider, from its middle at 0 to its end at 1.</summary>
    public Curve sliderSteeringValueCurve = Curve.Linear(0, 0, 1, 1);

    public float SteeringValue(float sliderValue) =>
        sliderSteeringValueCurve.Evaluate(MathF.Abs(sliderValue)) * (sliderValue < 0 ? -1 : 1);
}
