using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>A picture that fills its rectangle without being stretched: what is too much of it is left out.</summary>
public class Photo : Image
{
    /// <summary>Shows all of the picture instead, in the middle.</summary>
    public bool IsWhole { get; set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (Picture is not { } picture)
        {
            return;
        }

        var (across, down) = (box.Width / picture.Width, box.Height / picture.Height);
        var scale = IsWhole ? MathF.Min(across, down) : MathF.Max(across, down);
        var (width, height) = (picture.Width * scale, picture.Height * scale);
        if (!IsWhole)
        {
            painter.Clip(box, Radius);
        }

        painter.Image(picture, new Box(box.Centre.X - (width / 2), box.Centre.Y - (height / 2), width, height), Color);
    }
}
