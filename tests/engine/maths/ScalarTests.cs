using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Maths;

public class ScalarTests
{
    private const float None = float.NaN;

    [Fact]
    public void ANaNLosesAgainstAnyNumber()
    {
        Assert.Equal((1, 1, 1, 2), (Scalar.Min(None, 1), Scalar.Min(1, None), Scalar.Min(1, 2), Scalar.Max(1, 2)));
        Assert.Equal((1, 1), (Scalar.Max(None, 1), Scalar.Max(1, None)));
        Assert.Equal((5, 2, 3, 5), (Scalar.Clamp(None, 2, 5), Scalar.Clamp(1, 2, 5), Scalar.Clamp(3, 2, 5), Scalar.Clamp(9, 2, 5)));
        Assert.Equal(7, Scalar.Clamp(1, 7, 5));
    }

    [Theory]
    [InlineData(-3, -1)]
    [InlineData(0, 0)]
    [InlineData(float.Epsilon, 1)]
    [InlineData(None, 0)]
    public void SignKnowsZero(float value, float sign) => Assert.Equal(sign, Scalar.Sign(value));

    [Fact]
    public void LerpKeepsToItsEnds()
    {
        Assert.Equal((2, 5, 3.5f, 8), (Scalar.Lerp(2, 5, -1), Scalar.Lerp(2, 5, 7), Scalar.Lerp(2, 5, 0.5f), Scalar.LerpUnclamped(2, 5, 2)));
        Assert.Equal((0.25f, 0, 1), (Scalar.InverseLerp(2, 6, 3), Scalar.InverseLerp(2, 2, 3), Scalar.InverseLerp(2, 6, 9)));
        Assert.Equal((15, 20), (Scalar.Remap(3, 2, 4, 10, 20), Scalar.Remap(9, 2, 4, 10, 20)));
    }

    [Theory]
    [InlineData(370, 10)]
    [InlineData(-10, 350)]
    [InlineData(360, 0)]
    [InlineData(-1e-9f, 0)]
    public void WrapStaysBelowTheLength(float value, float wrapped) => Assert.Equal(wrapped, Scalar.Wrap(value, 360));

    [Fact]
    public void WayAndAngleGoTheShortWay()
    {
        Assert.Equal((20, -20, 180), (Scalar.DeltaAngle(350, 10), Scalar.DeltaAngle(10, 350), Scalar.DeltaAngle(0, 180)));
        Assert.Equal((4, -1, 2), (Scalar.MoveTowards(3, 9, 1), Scalar.MoveTowards(1, -9, 2), Scalar.MoveTowards(1, 2, 5)));
        Assert.Equal((1, 2, 1), (Scalar.PingPong(1, 3), Scalar.PingPong(4, 3), Scalar.PingPong(-1, 3)));
    }
}
