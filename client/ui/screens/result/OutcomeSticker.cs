using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>The outcome of a match, as a sticker that somebody slapped on. It is as large as its rectangle allows.</summary>
public sealed class OutcomeSticker : Label
{
    private static readonly Color Pale = Color.Hex(0xBFE3F5);

    private Color surface = Palette.Gold;
    private float tilt;

    public OutcomeSticker() => (Align, Weight) = (TextAlign.Middle, FontWeight.Moulded);

    public void Show(GamemodeResult result) => (surface, Color, tilt) = result switch
    {
        GamemodeResult.Lose => (Palette.InkRaised, Palette.Paper, 3),
        GamemodeResult.Draw => (Pale, Palette.Ink, 0),
        _ => (Palette.Gold, Palette.Ink, -3),
    };

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (Text.Length == 0)
        {
            return;
        }

        var style = new TextStyle(Size, Weight);
        var width = painter.Measure(Text, style);
        var scale = MathF.Min(1, box.Width / (width + (Size * 0.95f)));
        var letters = Size * scale;
        var card = new Vector2((width * scale) + (letters * 0.77f), letters * 1.5f);
        painter.Transform(Matrix3x2.CreateRotation(tilt * (MathF.PI / 180)) * Matrix3x2.CreateTranslation(box.Centre));
        var face = new Box(-card.X / 2, -card.Y / 2, card.X, card.Y);
        var rim = face.Grown(letters * 0.09f);
        painter.Shadow(rim.Moved(0, 8), letters * 0.42f, 9, Palette.Shadow);
        painter.Fill(rim, letters * 0.42f, Palette.Paper);
        painter.Fill(face, letters * 0.33f, surface);
        painter.Transform(Matrix3x2.CreateScale(scale));
        painter.Text(Text, new Vector2(-width / 2, 0), style, Color);
    }
}
