/*
 * Covers evaluating a curve between, at and beyond its keys, and its JSON form. A curve is written
 * as an array of keys, or as a bare number if it is constant, and faulty input is refused with a
 * JsonException.
 */
using System.Text.Json;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Maths;

public class CurveTests
{
    /// <summary>
    /// Infinite slopes hold the earlier value: 1 until time 1, then 5 until time 2, where 7 takes
    /// over. Two keys share time 1, and the later one wins.
    /// </summary>
    private static readonly Curve Stepped = new(
        new Keyframe(0, 1, 0, float.PositiveInfinity), new Keyframe(1, 2), new Keyframe(1, 5), new Keyframe(2, 7, float.NegativeInfinity, 0));

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(-3, 0)]
    [InlineData(7, 1)]
    [InlineData(float.NaN, 1)]
    public void ALineIsLevelBeyondItsEnds(float time, float value) => Assert.Equal(value, Curve.Linear(0, 0, 1, 1).Evaluate(time));

    [Theory]
    [InlineData(0.999f, 1)]
    [InlineData(1, 5)]
    [InlineData(1.5f, 5)]
    [InlineData(2, 7)]
    public void AnInfiniteSlopeIsAStepAndTheLaterOfTwoKeysHolds(float time, float value) => Assert.Equal(value, Stepped.Evaluate(time));

    [Fact]
    public void BetweenLevelKeysTheCurveEases()
    {
        var curve = new Curve(new Keyframe(1, 2), new Keyframe(3, 4));

        // A quarter of the way between level keys, the easing is 3 × 0.25² − 2 × 0.25³ = 0.15625,
        // so 2 + 2 × 0.15625 = 2.3125.
        Assert.Equal((2.3125f, 3, 3.6875f), (curve.Evaluate(1.5f), curve.Evaluate(2), curve.Evaluate(2.5f)));
        Assert.Equal(4, Curve.Constant(4).Evaluate(-8));
    }

    [Fact]
    public void ACurveIsWrittenAsItsKeysOrAsANumber()
    {
        Assert.Equal("0.5", JsonSerializer.Serialize(Curve.Constant(0.5f)));
        var text = JsonSerializer.Serialize(Curve.Linear(0, 1, 2, 2));
        // Each key is time, value, slope in and slope out; the line rises by 1 over 2, hence 0.5.
        Assert.Equal("[[0,1,0.5,0.5],[2,2,0.5,0.5]]", text);
        Assert.Equal(1.5f, JsonSerializer.Deserialize<Curve>(text)!.Evaluate(1));
        Assert.Equal(3, JsonSerializer.Deserialize<Curve>("3")!.Evaluate(1));
    }

    /// <summary>
    /// Refused are a curve without keys, a key with two numbers instead of four, and keys whose
    /// times run backwards.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("[[0, 1]]")]
    [InlineData("[[1, 1, 0, 0], [0, 1, 0, 0]]")]
    public void AFaultyCurveIsRefused(string text) => Assert.Throws<JsonException>(() => JsonSerializer.Deserialize<Curve>(text));
}
