using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>The hole by which toy packs hang on a wall: it marks what belongs to the collection.</summary>
public sealed class HangHole : Graphic
{
    /// <summary>What is seen through it.</summary>
    public override Color Color { get; set; } = Color.Hex(0x6C5390);

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        painter.Fill(new Box(box.Centre.X - 22, box.Centre.Y - 5, 44, 10), 5, Color);
        painter.Slice(box.Centre - new System.Numerics.Vector2(0, 2), 9, 0, 360, Color);
    }
}
