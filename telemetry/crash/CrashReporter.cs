using System.Globalization;
using System.Text.RegularExpressions;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

public sealed class CrashReporterException(string message) : Exception(message);

/// <summary>
/// Turns what nobody caught into a report on the disk and ends the program: at once, or, in the middle of a match, after it.
/// </summary>
public sealed partial class CrashReporter : IDisposable
{
    private readonly BreadcrumbsProvider breadcrumbsProvider = new();
    private readonly CrashWriter writer = new();
    private readonly string reports;
    private int uncaughtExceptionHasOccurred;
    private bool isListening;

    /// <param name="folder">Where reports are kept.</param>
    /// <exception cref="CrashReporterException">The version isn't made of three numbers.</exception>
    public CrashReporter(string folder, string appVersion, CrashCriteria criteria)
    {
        if (!ThreeNumbers().IsMatch(appVersion))
        {
            throw new CrashReporterException($"The version must have the form 'X.Y.Z', not '{appVersion}'. Directory.Build.props sets it.");
        }

        (reports, CrashCriteria) = (folder, criteria);
        CrashWriter.ReportSilentDeaths(folder);
        var now = DateTime.Now.ToString("yyyyMMddHHmm", CultureInfo.InvariantCulture);
        writer.InitializeCrashHandlers(Path.Combine(folder, $"CrashReport-{now}{Guid.NewGuid()}.json"), appVersion);
        AppDomain.CurrentDomain.UnhandledException += HandleLastException;
        Enable();
    }

    public CrashCriteria CrashCriteria { get; set; }

    /// <summary>Whether the program has to end. It may play on until then.</summary>
    public bool HasCrashed => Volatile.Read(ref uncaughtExceptionHasOccurred) != 0;

    public int StoredReports => Directory.Exists(reports) ? Directory.GetFiles(reports, "CrashReport-*.json").Length : 0;

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<string> Breadcrumbs => breadcrumbsProvider.GetBreadcrumbs();

    public void LogBreadcrumb(string message) => writer.AddBreadcrumb(Quote(breadcrumbsProvider.LogBreadcrumb(message)));

    /// <summary>Listens to the log; not while the system has stopped the program.</summary>
    public void Enable()
    {
        if (!isListening)
        {
            isListening = true;
            EngineLog.Written += HandleLog;
        }
    }

    public void Disable()
    {
        isListening = false;
        EngineLog.Written -= HandleLog;
    }

    /// <summary>Does what an exception in the log would.</summary>
    public void ForceHandleExceptionLog(string logString, string stackTrace) => Crash("Exception", logString, stackTrace);

    /// <summary>The program ends in order: there is nothing to tell the next start.</summary>
    public void Dispose()
    {
        Disable();
        AppDomain.CurrentDomain.UnhandledException -= HandleLastException;
        writer.Dispose();
    }

    [GeneratedRegex(@"^\d+\.\d+\.\d+\z")]
    private static partial Regex ThreeNumbers();

    private static string Quote(string text) => $"\"{text}\"";

    private void HandleLog(LogEntry entry)
    {
        var (kind, flag) = entry switch
        {
            { IsUncaught: true } => ("Exception", CrashCriteria.EXCEPTIONS),
            { Level: LogLevel.Error } => ("Error", CrashCriteria.ERRORS),
            { Level: LogLevel.Warning } => ("Warning", CrashCriteria.WARNINGS),
            _ => ("", CrashCriteria.NONE),
        };
        if ((CrashCriteria & flag) != 0)
        {
            Crash(kind, entry.Message, entry.Exception?.ToString() ?? Environment.StackTrace);
        }
    }

    /// <summary>The runtime ends the program right after this.</summary>
    private void HandleLastException(object sender, UnhandledExceptionEventArgs last)
    {
        var exception = last.ExceptionObject as Exception;
        Crash("Exception", exception?.Message ?? "", exception?.ToString() ?? "");
    }

    private void Crash(string kind, string message, string stackTrace)
    {
        if (Interlocked.Exchange(ref uncaughtExceptionHasOccurred, 1) == 0)
        {
            LogBreadcrumb($"Crashing on Engine {kind}");
            writer.SaveCrashReport(message, stackTrace, breadcrumbsProvider.GetBreadcrumbs().Select(Quote));
            writer.Dispose();
        }
    }
}
