using System.Numerics;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Diagnostics;

public sealed class DebugShapesTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void NothingIsKeptWhereNobodyDraws()
    {
        DebugShapes.DebugArrow(default, Vector3.UnitX, duration: 10);

        Assert.True(runtime.DebugLines.Current.IsEmpty);
    }

    [Fact]
    public void ALineStaysForItsTimeAndAtLeastForItsFrame()
    {
        runtime.DebugLines.IsDrawn = true;
        DebugShapes.DebugPoint(default);
        DebugShapes.DebugPoint(default, Color.Black, duration: 0.15f);
        Assert.Equal(6, runtime.DebugLines.Current.Length);

        runtime.RunFrame(0);
        Assert.Equal(3, runtime.DebugLines.Current.Length);
        runtime.RunFrame(0.1f);
        Assert.Equal(3, runtime.DebugLines.Current.Length);
        runtime.RunFrame(0.1f);
        Assert.True(runtime.DebugLines.Current.IsEmpty);
    }

    [Theory]
    [InlineData(0, 3, 0)]
    [InlineData(2, 0, 0)]
    [InlineData(1, 1, -1)]
    public void ACircleIsClosedAndLiesAcrossItsAxis(float x, float y, float z)
    {
        runtime.DebugLines.IsDrawn = true;
        var (centre, up) = (new Vector3(5, 6, 7), new Vector3(x, y, z));

        DebugShapes.DebugCircle(centre, up, radius: 2);

        var lines = runtime.DebugLines.Current;
        Assert.Equal(90, lines.Length);
        Assert.Equal(0, Vector3.Distance(lines[0].From, lines[^1].To), 4);
        foreach (var line in lines)
        {
            Assert.Equal(Color.White, line.Color);
            Assert.Equal(2, Vector3.Distance(centre, line.To), 4);
            Assert.Equal(0, Vector3.Dot(line.To - centre, Vector3.Normalize(up)), 4);
        }
    }
}
