using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Mistakes as compilers tell them, so that build tools and editors know what to do with them.</summary>
internal static class Problems
{
    public static void Print(TextWriter output, IEnumerable<ContentException> mistakes)
    {
        var lines = mistakes.OrderBy(mistake => mistake.File, StringComparer.Ordinal).ThenBy(mistake => mistake.Line)
            .Select(mistake => $"{PlaceOf(mistake)}: error CONTENT: {mistake.Reason.ReplaceLineEndings(" ")}");
        foreach (var line in lines.Distinct())
        {
            output.WriteLine(line);
        }
    }

    private static string PlaceOf(ContentException mistake) =>
        mistake.File is null ? "content" : mistake.Line > 0 ? $"{mistake.File}({mistake.Line},{mistake.Column})" : mistake.File;
}
