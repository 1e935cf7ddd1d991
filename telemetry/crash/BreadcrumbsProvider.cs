using System.Globalization;
using System.Text;
using Zell.Engine;

namespace Zell.CrashAnalytics;

/// <summary>What the program did so far, in short notes with their time. Their text can stand in JSON as it is.</summary>
internal sealed class BreadcrumbsProvider
{
    private static readonly string Home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    private readonly Lock locker = new();
    private readonly List<string> breadcrumbs = [];

    /// <summary>A new list, oldest first.</summary>
    public List<string> GetBreadcrumbs()
    {
        lock (locker)
        {
            return [.. breadcrumbs];
        }
    }

    public string LogBreadcrumb(string message)
    {
        // Another thread may have no engine of its own.
        var (now, frame) = Runtime.IsRunning ? (Runtime.Current.Time.RealTimeSinceStart, Runtime.Current.Time.FrameCount) : (0, 0);
        var text = $"{FormatTime(now)} {frame}: {Escape(HideHome(message))}";
        lock (locker)
        {
            breadcrumbs.Add(text);
        }

        return text;
    }

    /// <summary>Minutes, seconds and hundredths. Seconds are rounded, so that 60 may stand there.</summary>
    internal static string FormatTime(double time) => string.Create(
        CultureInfo.InvariantCulture,
        $"[{Math.Floor(time / 60):00}:{Math.Round(time % 60):00}:{Math.Round((time - Math.Floor(time)) * 100):000}]");

    /// <summary>The player's name is nobody's business, and it often stands in paths.</summary>
    internal static string HideHome(string text) => Home.Length > 1 ? text.Replace(Home, "~", StringComparison.Ordinal) : text;

    internal static string Escape(string message)
    {
        var text = new StringBuilder(message.Length);
        foreach (var letter in message)
        {
            _ = letter switch
            {
                '\\' => text.Append(@"\\"),
                '"' => text.Append("\\\""),
                '\n' => text.Append(@"\n"),
                < ' ' => text.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}"),
                _ => text.Append(letter),
            };
        }

        return text.ToString();
    }
}
