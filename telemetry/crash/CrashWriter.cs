using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>
/// Writes crash reports. Not every death leaves time for one, so it also keeps a diary, which an orderly end deletes: one that
/// nobody holds any more belongs to a program that was killed, and the next start makes a report of it.
/// </summary>
internal sealed class CrashWriter : IDisposable
{
    private const string DiaryEnding = ".diary";
    /// <summary>No program owns such an address, and the runtime doesn't take it for a missing object.</summary>
    private const nint NowhereToWrite = -4096;

    private const int MaximumReports = 20;

    private static readonly JsonSerializerOptions Layout = new()
    {
        WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private readonly Lock locker = new();
    private string reportPath = "";
    private string appVersion = "";
    private FileStream? diary;

    /// <summary>From now on a crash leaves its report there. A debugger may stop the program at any time, so then there is no diary.</summary>
    public void InitializeCrashHandlers(string reportPath, string appVersion)
    {
        (this.reportPath, this.appVersion) = (reportPath, appVersion);
        if (Debugger.IsAttached)
        {
            return;
        }

        Try(() =>
        {
            diary = new FileStream(reportPath + DiaryEnding, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
            WriteLine(appVersion);
            WriteLine(Environment.ProcessId.ToString(CultureInfo.InvariantCulture));
        });
    }

    /// <summary>Adds a text that stands in quotation marks already.</summary>
    public void AddBreadcrumb(string message) => Try(() => WriteLine(message));

    public void SaveCrashReport(string logMessage, string stackTrace, IEnumerable<string> breadcrumbs) => Try(() => Save(reportPath, new CrashReportDto
    {
        TimeStampUtc = (ulong)DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
        GameVersion = appVersion,
        InternalMessage = BreadcrumbsProvider.HideHome(logMessage),
        InternalStackTrace = BreadcrumbsProvider.HideHome(stackTrace),
        Breadcrumbs = Read(breadcrumbs),
    }));

    /// <summary>Makes a report of every diary whose program has gone, and drops reports that nobody has wanted for long.</summary>
    public static void ReportSilentDeaths(string folder) => Try(() =>
    {
        Directory.CreateDirectory(folder);
        foreach (var path in Directory.GetFiles(folder, "*" + DiaryEnding))
        {
            Try(() => ReportSilentDeath(path));
        }

        foreach (var old in Directory.GetFiles(folder, "CrashReport-*.json").OrderDescending(StringComparer.Ordinal).Skip(MaximumReports))
        {
            Try(() => File.Delete(old));
        }
    });

    /// <summary>Crashes as a driver would: no code of ours runs any more.</summary>
    public static void SimulateNativeCrash() => Marshal.WriteInt32(NowhereToWrite, 0);

    /// <summary>The program ends in order, or its report is written.</summary>
    public void Dispose()
    {
        lock (locker)
        {
            if (diary is { } written)
            {
                diary = null;
                written.Dispose();
                Try(() => File.Delete(written.Name));
            }
        }
    }

    private static void ReportSilentDeath(string path)
    {
        string[] lines;
        DateTime end;
        try
        {
            using var left = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
            lines = new StreamReader(left).ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
            end = File.GetLastWriteTimeUtc(path);
        }
        catch (IOException)
        {
            return;   // its program still runs
        }

        Save(path[..^DiaryEnding.Length], new CrashReportDto
        {
            TimeStampUtc = (ulong)new DateTimeOffset(end).ToUnixTimeSeconds(),
            GameVersion = lines.FirstOrDefault(""),
            Message = "The program ended without a word.",
            NativeStackTrace = NativeStack.Take(Environment.GetEnvironmentVariable("DOTNET_DbgMiniDumpName"), lines.ElementAtOrDefault(1) ?? ""),
            Breadcrumbs = Read(lines.Skip(2)),
        });
        File.Delete(path);
    }

    private static void Save(string path, CrashReportDto report) =>
        File.WriteAllText(path, JsonSerializer.Serialize(report with { OsVersion = RuntimeInformation.OSDescription }, Layout));

    /// <summary>A line that a power cut has torn is left out.</summary>
    private static string[] Read(IEnumerable<string> breadcrumbs) => [.. breadcrumbs.Select(Parse).OfType<string>()];

    private static string? Parse(string breadcrumb)
    {
        try
        {
            return JsonSerializer.Deserialize<string>(breadcrumb);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>A full disk must not harm the game.</summary>
    private static void Try(Action write)
    {
        try
        {
            write();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"A crash report can't be kept: {exception.Message}");
        }
    }

    private void WriteLine(string line)
    {
        lock (locker)
        {
            diary?.Write(Encoding.UTF8.GetBytes(line + "\n"));
        }
    }
}
