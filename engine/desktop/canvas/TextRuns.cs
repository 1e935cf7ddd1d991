using System.Runtime.InteropServices;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Zell.Engine.Desktop;

/// <summary>A line of text, ready to be drawn.</summary>
internal sealed record TextRun(SKTextBlob? Blob, float Width)
{
    public int LastUsed { get; set; }
}

/// <summary>
/// Shapes lines of text once and keeps them while they are shown: shaping makes garbage, drawing a shaped line does not.
/// </summary>
internal sealed class TextRuns : IDisposable
{
    private const int KeepFrames = 240;

    private readonly Dictionary<Key, TextRun> runs = [];
    private readonly Dictionary<SKTypeface, SKShaper> shapers = [];
    private readonly List<Key> unused = [];
    private int frame;

    private readonly record struct Key(string Text, SKTypeface Face, float Size, float Spacing);

    /// <summary>The line in a face and size, with extra space between letters.</summary>
    public TextRun Get(string text, SKTypeface face, float size, float spacing)
    {
        ref var run = ref CollectionsMarshal.GetValueRefOrAddDefault(runs, new Key(text, face, size, spacing), out _);
        run ??= Shape(text, face, size, spacing);
        run.LastUsed = frame;
        return run;
    }

    /// <summary>Lets go of lines that nobody has shown for some seconds.</summary>
    public void EndFrame()
    {
        if (++frame % KeepFrames != 0)
        {
            return;
        }

        foreach (var (key, run) in runs)
        {
            if (frame - run.LastUsed >= KeepFrames)
            {
                unused.Add(key);
                run.Blob?.Dispose();
            }
        }

        foreach (var key in unused)
        {
            runs.Remove(key);
        }

        unused.Clear();
    }

    public void Dispose()
    {
        foreach (var run in runs.Values)
        {
            run.Blob?.Dispose();
        }

        foreach (var shaper in shapers.Values)
        {
            shaper.Dispose();
        }

        runs.Clear();
        shapers.Clear();
    }

    private TextRun Shape(string text, SKTypeface face, float size, float spacing)
    {
        if (!shapers.TryGetValue(face, out var shaper))
        {
            shapers[face] = shaper = new SKShaper(face);
        }

        using var font = new SKFont(face, size) { Subpixel = true };
        var shaped = shaper.Shape(text, font);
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
            places[i] = shaped.Points[i] + new SKPoint(i * spacing, 0);
        }

        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(glyphs, font, places);
        return new TextRun(builder.Build(), shaped.Width + ((count - 1) * spacing));
    }
}
