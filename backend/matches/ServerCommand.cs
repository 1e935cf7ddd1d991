using System.Text.RegularExpressions;

namespace Zell.Clankers.Backend.Matches;

/// <summary>The command line that starts the server of a match. What it is told comes behind.</summary>
internal static partial class ServerCommand
{
    public static IReadOnlyList<string> From(IConfiguration configuration)
    {
        var command = Word().Matches(configuration["Servers:Command"] ?? "").Select(word => word.Value.Trim('"')).ToList();
        return command.Count > 0 ? command : [FindGame()];
    }

    /// <summary>The game that was built with this program: beside it once published, in the folder of its own build before.</summary>
    private static string FindGame()
    {
        var name = OperatingSystem.IsWindows() ? "clankers.exe" : "clankers";
        var here = new DirectoryInfo(AppContext.BaseDirectory);
        var built = Path.GetFullPath(Path.Combine(here.FullName, "..", "..", "app", here.Name, name));
        var beside = Path.Combine(here.FullName, name);
        return File.Exists(built) && !File.Exists(beside) ? built : beside;
    }

    [GeneratedRegex("\"[^\"]*\"|[^\\s\"]+")]
    private static partial Regex Word();
}
