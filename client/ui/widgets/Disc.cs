using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A round sign with a number, such as a level; or with an icon.</summary>
public sealed class Disc : Label
{
    public Disc() => Align = TextAlign.Middle;

    public Color Surface { get; set; } = Palette.Ink;

    /// <summary>How wide the rim around it is; 0 for none.</summary>
    public float Rim { get; set; }

    public Color RimColor { get; set; } = Palette.Paper;

    public CanvasShape? Icon { get; set; }

    /// <summary>Whether it grows sideways with a long text.</summary>
    public bool IsBadge { get; set; }

    /// <summary>The last level of a vehicle is golden.</summary>
    public void ShowLevel(int level, bool isLast)
    {
        Text = Texts.Number(level);
        (Surface, Color) = isLast ? (Palette.Gold, Palette.Ink) : (Palette.Ink, Palette.Gold);
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (Icon is null && Text.Length == 0)
        {
            return;
        }

        if (IsBadge && Icon is null)
        {
            var missing = MathF.Max(0, painter.Measure(Text, new TextStyle(Size, Weight)) + 22 - box.Width);
            box = box with { X = box.X - (missing / 2), Width = box.Width + missing };
        }

        painter.Fill(box.Grown(Rim), (box.Height / 2) + Rim, RimColor);
        painter.Fill(box, box.Height / 2, Surface);
        if (Icon is null)
        {
            base.Paint(painter, box with { X = 0, Width = Rect.Size.X });
            return;
        }

        var size = box.Height * 0.675f;
        painter.Transform(System.Numerics.Matrix3x2.CreateScale(size / 24)
            * System.Numerics.Matrix3x2.CreateTranslation(box.Centre - new System.Numerics.Vector2(size / 2)));
        painter.Shape(Icon, Color);
    }
}
