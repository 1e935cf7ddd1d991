using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>What a key is moulded from.</summary>
public enum Plastic
{
    /// <summary>Paper: most keys.</summary>
    Plain,

    /// <summary>Tangerine, one on a screen: the way on.</summary>
    Main,

    /// <summary>Gold: spends coins.</summary>
    Coin,

    /// <summary>Ink: on paper, and in a match.</summary>
    Dark,

    /// <summary>A word in a list: no lip, and a face only where the player points.</summary>
    Flat,

    /// <summary>Nothing: only what hangs below the key is seen.</summary>
    None,
}

/// <summary>Draws what every key is made of: a face, and below it a lip that says that it can be pressed.</summary>
public static class Moulding
{
    public const float Lip = 8;
    public const float Radius = 18;

    private const float Raised = 3;
    private const float Sunk = Lip - 2;

    /// <summary>Draws a key and gives the box of its face.</summary>
    /// <param name="painter">Where to draw.</param>
    /// <param name="box">The key in rest, lip included.</param>
    /// <param name="plastic">Its material; none draws nothing.</param>
    /// <param name="control">Says in which state it is.</param>
    /// <param name="radius">Of its corners.</param>
    public static Box PaintKey(ICanvasPainter painter, Box box, Plastic plastic, Control control, float radius = Radius)
    {
        var isUsable = control.IsUsable;
        var (face, lip) = isUsable ? ColorsOf(plastic) : (Palette.Disabled, Palette.DisabledDeep);
        var down = (Sunk * control.Sink) - (control.IsHovered ? Raised * (1 - control.Sink) : 0);
        var top = new Box(box.X, box.Y + down, box.Width, box.Height - Lip);
        if (plastic == Plastic.None)
        {
            PaintFocus(painter, box, control, radius);
            return top;
        }

        if (plastic == Plastic.Flat)
        {
            painter.Fill(box, radius, control.IsPressed || control.IsHovered || control.ShowsFocus ? Palette.PaperShade : Maths.Color.Clear);
            return box;
        }

        if (isUsable)
        {
            painter.Shadow(box.Moved(0, 8), radius, 9, Palette.Shadow);
        }

        painter.Fill(box with { Y = top.Y, Height = box.Bottom - top.Y }, radius, lip);
        painter.Fill(top, radius, control.IsHovered && !control.IsPressed ? Color.Lerp(face, Color.White, 0.25f) : face);
        PaintFocus(painter, box, control, radius);
        return top;
    }

    private static void PaintFocus(ICanvasPainter painter, Box box, Control control, float radius)
    {
        if (control.ShowsFocus)
        {
            painter.Outline(box.Grown(7), radius + 7, 5, Palette.Paper);
            painter.Outline(box.Grown(11), radius + 11, 3, Palette.Ink);
        }
    }

    /// <summary>The colour of text and icons on a key.</summary>
    public static Color TextOn(Plastic plastic, bool isUsable = true) => plastic == Plastic.Dark && isUsable ? Palette.Paper : Palette.Ink;

    private static (Color Face, Color Lip) ColorsOf(Plastic plastic) => plastic switch
    {
        Plastic.Main => (Palette.Tangerine, Palette.TangerineDeep),
        Plastic.Coin => (Palette.Gold, Palette.GoldDeep),
        Plastic.Dark => (Palette.InkRaised, Palette.InkDeep),
        _ => (Palette.Paper, Palette.PaperDeep),
    };
}
