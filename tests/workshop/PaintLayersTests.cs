using System.Numerics;
using Zell.Clankers.Workshop;

namespace Zell.Clankers.Tests.Workshop;

public sealed class PaintLayersTests
{
    private readonly PaintLayers layers = new();

    public PaintLayersTests() =>
        layers.AddGround(new Part { Size = new Vector3(20, 2, 20), At = new Vector3(0, -1, 0) }, Matrix4x4.CreateTranslation(0, -1, 0));

    /// <summary>Two surfaces in one plane would flicker, and vehicles would sink into a thick one.</summary>
    [Fact]
    public void PaintLiesCloseOnTheGroundAndOnWhatWasPaintedBefore()
    {
        var first = Paint(height: 0.12f);
        var second = Paint(height: 0.12f);
        var third = Paint(height: 0.03f);
        Assert.InRange(first, 0.003f, 0.01f);
        Assert.InRange(second - first, 0.003f, 0.01f);
        Assert.InRange(third - second, 0.003f, 0.01f);
        Assert.Equal(first, Paint(height: 0.03f, x: 8), 1e-4f);
    }

    [Fact]
    public void PaintOnADeckStaysThere() => Assert.Equal(1.83f, Paint(height: 1.83f), 1e-4f);

    private float Paint(float height, float x = 0)
    {
        var surface = new Surface();
        surface.Add(new Vector3(-1, 0, -1), Vector3.UnitY);
        surface.Add(new Vector3(1, 0, 1), Vector3.UnitY);
        return height + layers.Lift(surface, Matrix4x4.CreateTranslation(x, height, 0));
    }
}
