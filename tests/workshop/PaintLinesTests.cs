using System.Numerics;
using Zell.Clankers.Workshop;

namespace Zell.Clankers.Tests.Workshop;

public sealed class PaintLinesTests
{
    private const uint Violet = 0xCE93A7;

    [Fact]
    public void ALineKnowsItsWidthAndWhatLiesBesideIt()
    {
        var (paint, ground) = (Rectangle(width: 0.3f, length: 8, height: 0.01f, colour: 0xFFFFFF), Rectangle(20, 20, 0, Violet));
        PaintLines.LookAround(paint, ground);
        for (var point = 0; point < 4; point++)
        {
            Assert.Equal((new Vector2(MathF.Sign(paint.Points[point].X), 0), 0.3f), paint.Lines[point]);
            Assert.Equal(Violet, paint.Surroundings[point] & 0xFFFFFF);
        }
    }

    [Fact]
    public void WhatIsWideIsNoLine() => Assert.All(Rectangle(3, 8, 0, Violet).Lines, line => Assert.Equal(default, line));

    private static MeshDraft Rectangle(float width, float length, float height, uint colour)
    {
        var surface = new Surface();
        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
        {
            surface.Add(new Vector3(x * width / 2, height, z * length / 2), Vector3.UnitY);
        }

        surface.Triangles.AddRange([0, 1, 2, 0, 2, 3]);
        var draft = new MeshDraft();
        draft.Add(surface, (colour, 0), Matrix4x4.Identity, onlyTop: true);
        return draft;
    }
}
