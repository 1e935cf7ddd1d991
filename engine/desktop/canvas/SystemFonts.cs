using System.Collections.Concurrent;
using SkiaSharp;

namespace Zell.Engine.Desktop;

/// <summary>
/// Finds faces for letters that the game's own font lacks, such as those of names. Where the system can't be asked, its font files are
/// searched: that takes a moment, so it happens beside the game, and such letters are seen a little later.
/// </summary>
internal sealed class SystemFonts(params string[] folders)
{
    private static readonly EnumerationOptions AllFiles = new()
    {
        RecurseSubdirectories = true, MaxRecursionDepth = 8, IgnoreInaccessible = true, MatchCasing = MatchCasing.CaseInsensitive,
    };

    private readonly ConcurrentDictionary<int, SKTypeface?> faces = new();
    private readonly HashSet<int> wanted = [];

    /// <summary>One face for each file: letters join their neighbours only within one.</summary>
    private readonly Dictionary<string, SKTypeface> opened = [];
    private volatile int searches;

    public static SystemFonts Shared { get; } = new(
        "/usr/share/fonts",
        "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".fonts"));

    /// <summary>How many searches are over. After each, letters may be known that were not before.</summary>
    public int Searches => searches;

    /// <summary>Tells whether it is known who has a letter. It may be nobody.</summary>
    public bool TryFind(int letter, out SKTypeface? face)
    {
        if (faces.TryGetValue(letter, out face))
        {
            return true;
        }

        face = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, letter);
        if (face is not null)
        {
            faces[letter] = face;
            return true;
        }

        lock (wanted)
        {
            if (wanted.Add(letter) && wanted.Count == 1)
            {
                Task.Run(Search);
            }
        }

        return false;
    }

    public static bool Has(SKTypeface face, int letter)
    {
        using var font = new SKFont(face);
        return font.ContainsGlyph(letter);
    }

    /// <summary>Names are written boldly and without serifs, and smileys look best in colour.</summary>
    private static int Rank(string file)
    {
        var name = Path.GetFileName(file);
        return name.Contains("Emoji", StringComparison.Ordinal) ? 0
            : (name.Contains("Sans", StringComparison.Ordinal) ? 1 : 3) + (name.Contains("Bold.", StringComparison.Ordinal) ? 0 : 1);
    }

    private void Search()
    {
        var isOver = false;
        while (!isOver)
        {
            HashSet<int> missing;
            lock (wanted)
            {
                missing = [.. wanted];
            }

            var files = folders.Where(Directory.Exists).SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", AllFiles));
            foreach (var file in files.OrderBy(Rank).ThenBy(file => file, StringComparer.Ordinal).TakeWhile(_ => missing.Count > 0))
            {
                Search(file, missing);
            }

            lock (wanted)
            {
                foreach (var letter in missing)
                {
                    faces[letter] = null;
                }

                wanted.RemoveWhere(faces.ContainsKey);
                isOver = wanted.Count == 0;
                searches++;
            }
        }
    }

    private void Search(string file, HashSet<int> missing)
    {
        if ((opened.GetValueOrDefault(file) ?? SKTypeface.FromFile(file)) is not { } face)
        {
            return;   // no font, or a broken one
        }

        var found = missing.Where(letter => Has(face, letter)).ToList();
        foreach (var letter in found)
        {
            faces[letter] = face;
        }

        missing.ExceptWith(found);
        if (found.Count > 0)
        {
            opened[file] = face;
        }
        else if (!opened.ContainsKey(file))
        {
            face.Dispose();
        }
    }
}
