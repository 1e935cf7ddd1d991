using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Zell.Engine.Desktop;

/// <summary>A line of text, ready to be drawn.</summary>
internal sealed record TextRun(SKTextBlob? Blob, float Width) : IDisposable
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
        return runs.Find(key) ?? runs.Add(key, Shape(key));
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
        if (!shapers.TryGetValue(key.Face, out var shaper))
        {
            shapers[key.Face] = shaper = new SKShaper(key.Face);
        }

        using var font = new SKFont(key.Face, key.Size) { Subpixel = true };
        var shaped = shaper.Shape(key.Text, font);
        var count = shaped.Codepoints.Length;
        if (count == 0)
        {
            return new TextRun(null, 0);
        }

        var glyphs = new ushort[count];
        var places = new SKPoint[count];
        for (var i = 0; i < count; i++)
        {
            glyphs[i] = (ushort)shaped.Codepoints[i];
            places[i] = shaped.Points[i] + new SKPoint(i * key.Spacing, 0);
        }

        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(glyphs, font, places);
        return new TextRun(builder.Build(), shaped.Width + ((count - 1) * key.Spacing));
    }
}
