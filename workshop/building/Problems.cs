using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Mistakes as compilers tell them, so that build tools and editors know what to do with them.</summary>
internal static class Problems
{
    /// <summary>Each mistake once, in the source that has it: not in what was built from it, and not in all that needs it.</summary>
    /// <param name="found">Whatever came up.</param>
    /// <param name="sources">The content folder.</param>
    /// <param name="output">The folder from which the engine has read.</param>
    public static IReadOnlyList<ContentException> Sift(IEnumerable<ContentException> found, string sources, string output)
    {
        // The levels of a vehicle share a file. Where a template has blanks, the rest of the line moves.
        return [.. found.SelectMany(CausesOf).Select(InSource).DistinctBy(mistake => (mistake.File, mistake.Line, mistake.Reason))];

        ContentException InSource(ContentException mistake)
        {
            if (mistake.File?.StartsWith(output, StringComparison.Ordinal) is not true)
            {
                return mistake;
            }

            var source = Path.Combine(sources, Path.GetRelativePath(output, mistake.File));
            return new ContentException(source, mistake.Line, mistake.Column, mistake.Reason, mistake);
        }
    }

    public static void Print(TextWriter output, IEnumerable<ContentException> mistakes)
    {
        var lines = mistakes.OrderBy(mistake => mistake.File, StringComparer.Ordinal).ThenBy(mistake => mistake.Line)
            .Select(mistake => $"{PlaceOf(mistake)}: error CONTENT: {mistake.Reason.ReplaceLineEndings(" ")}");
        foreach (var line in lines.Distinct())
        {
            output.WriteLine(line);
        }
    }

    private static IEnumerable<ContentException> CausesOf(ContentException mistake) =>
        mistake.InnerException is ContentException { File: not null } cause ? cause.Others.Prepend(cause).SelectMany(CausesOf) : [mistake];

    private static string PlaceOf(ContentException mistake) =>
        mistake.File is null ? "content" : mistake.Line > 0 ? $"{mistake.File}({mistake.Line},{mistake.Column})" : mistake.File;
}
