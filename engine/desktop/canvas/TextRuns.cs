using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Zell.Engine.Desktop;

/// <summary>A line of text, ready to be drawn.</summary>
/// <param name="Blob">Its letters; nothing without any.</param>
/// <param name="Width">All of it.</param>
/// <param name="Awaited">The search after which it has letters that it lacks now; 0 if it has all that it can have.</param>
internal sealed record TextRun(SKTextBlob? Blob, float Width, int Awaited = 0) : IDisposable
{
    public void Dispose() => Blob?.Dispose();
}

/// <summary>
/// Shapes lines of text once and keeps them while they are shown: shaping makes garbage, drawing a shaped line does not.
/// </summary>
internal sealed class TextRuns : IDisposable
{
    private readonly Kept<Key, TextRun> runs = new();
    private readonly Dictionary<SKTypeface, SKShaper> shapers = [];

    private readonly record struct Key(string Text, SKTypeface Face, float Size, float Spacing);

    /// <summary>The line in a face and size, with extra space between letters.</summary>
    public TextRun Get(string text, SKTypeface face, float size, float spacing)
    {
        var key = new Key(text, face, size, spacing);
        return runs.Find(key) is { } run && (run.Awaited == 0 || run.Awaited > SystemFonts.Shared.Searches) ? run : runs.Add(key, Shape(key));
    }

    public void EndFrame() => runs.EndFrame();

    public void Dispose()
    {
        runs.Dispose();
        foreach (var shaper in shapers.Values)
        {
            shaper.Dispose();
        }

        shapers.Clear();
    }

    private TextRun Shape(in Key key)
    {
        var (width, awaited) = (0f, SystemFonts.Shared.Searches + 1);
        var parts = TextPart.Split(key.Text, key.Face, SystemFonts.Shared, out var isWaiting);
        using var builder = new SKTextBlobBuilder();
        foreach (var part in parts)
        {
            if (!shapers.TryGetValue(part.Face, out var shaper))
            {
                shapers[part.Face] = shaper = new SKShaper(part.Face);
            }

            using var font = new SKFont(part.Face, key.Size) { Subpixel = true };
            using var letters = new HarfBuzzSharp.Buffer();
            letters.AddUtf16(part.Text);
            letters.GuessSegmentProperties();
            letters.Direction = part.IsFromRight ? HarfBuzzSharp.Direction.RightToLeft : HarfBuzzSharp.Direction.LeftToRight;
            var shaped = shaper.Shape(letters, font);
            var count = shaped.Codepoints.Length;
            var glyphs = new ushort[count];
            var places = new SKPoint[count];
            for (var i = 0; i < count; i++)
            {
                glyphs[i] = (ushort)shaped.Codepoints[i];
                places[i] = shaped.Points[i] + new SKPoint(width + (i * key.Spacing), 0);
            }

            if (count > 0)
            {
                builder.AddPositionedRun(glyphs, font, places);
            }

            width += shaped.Width + (count * key.Spacing);
        }

        return new TextRun(builder.Build(), MathF.Max(0, width - key.Spacing), isWaiting ? awaited : 0);
    }
}
