/*
 * Decides which log entries and uncaught exceptions count as a crash, and has CrashWriter put the
 * first one on the disk. Log entries and forced reports must pass the CrashCriteria on their way
 * to Crash; the exception that ends the program goes there directly. Crash lets one caller
 * through, and HasCrashed stays true from then on. Reports of earlier runs come from
 * StoredReports, so a crash of this run isn't among them.
 */
using System.Globalization;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>Turns what nobody caught into a report on the disk.</summary>
internal sealed class LocalCrashDataProvider : ICrashDataProvider
{
    private readonly BreadcrumbsProvider breadcrumbsProvider = new();
    private readonly CrashWriter writer = new();
    private readonly StoredReports reports;
    private readonly Runtime? runtime = Runtime.IsRunning ? Runtime.Current : null;
    private readonly (string Component, string Version)[] crashDataVersions;
    private int uncaughtExceptionHasOccurred;
    private bool isListening;

    /// <param name="crashReportDirectory">Where reports are kept.</param>
    /// <param name="appName">The program.</param>
    /// <param name="appVersion">Three numbers.</param>
    /// <param name="buildName">What the build's own name is called.</param>
    /// <param name="buildVersion">That name.</param>
    /// <param name="crashCriteria">What counts as a crash.</param>
    internal LocalCrashDataProvider(
        string crashReportDirectory, string appName, string appVersion, string buildName, string buildVersion, CrashCriteria crashCriteria)
    {
        CrashCriteria = crashCriteria;
        crashDataVersions = [(appName, appVersion), (buildName, buildVersion), .. ProcessorType.Name is { } type ? [("buildArch", type)] : Array.Empty<(string, string)>()];
        // Must come before StoredReports, which lists the folder just once: a report made here
        // from a left diary would otherwise stay unseen until the next start.
        CrashWriter.ReportSilentDeaths(crashReportDirectory);
        reports = new StoredReports(crashReportDirectory);
        // The time leads the name in digits of fixed width, so sorting by name sorts by time; the
        // Guid keeps apart runs that start in the same minute.
        var now = DateTime.Now.ToString("yyyyMMddHHmm", CultureInfo.InvariantCulture);
        writer.InitializeCrashHandlers(Path.Combine(crashReportDirectory, $"CrashReport-{now}{Guid.NewGuid()}.json"), appVersion);
        AppDomain.CurrentDomain.UnhandledException += HandleLastException;
        EnableLogging();
    }

    public CrashCriteria CrashCriteria { get; set; }

    public bool HasCrashed => Volatile.Read(ref uncaughtExceptionHasOccurred) != 0;

    public IReadOnlyList<string> Breadcrumbs => breadcrumbsProvider.GetBreadcrumbs();

    public void LogBreadcrumb(string message) => writer.AddBreadcrumb(Quote(breadcrumbsProvider.LogBreadcrumb(message)));

    public void EnableLogging()
    {
        // A second subscription would hand each entry to HandleLog twice.
        if (!isListening)
        {
            isListening = true;
            EngineLog.Written += HandleLog;
        }
    }

    public void DisableLogging()
    {
        isListening = false;
        EngineLog.Written -= HandleLog;
    }

    public void ForceHandleExceptionLog(string logString, string stackTrace) => Handle(CrashCriteria.EXCEPTIONS, "Exception", logString, stackTrace);

    public CrashReportDto? GetLastCrashReportDto() => reports.Read();

    public IReadOnlyList<(string Component, string Version)> GetCrashDataVersions() => crashDataVersions;

    public int GetCrashReportsDtoCount() => reports.Count;

    public void Cleanup() => reports.Cleanup();

    /// <summary>The program ends in order: there is nothing to tell the next start.</summary>
    public void Dispose()
    {
        DisableLogging();
        AppDomain.CurrentDomain.UnhandledException -= HandleLastException;
        writer.Dispose();
    }

    /// <summary>
    /// CrashWriter parses each breadcrumb as a JSON string and drops one that fails, so the text
    /// between the marks must be valid there.
    /// </summary>
    private static string Quote(string text) => $"\"{text}\"";

    /// <summary>Of all threads, but not of those that run an engine of their own: that is another game.</summary>
    private void HandleLog(LogEntry entry)
    {
        if (runtime is not null && Runtime.IsRunning && Runtime.Current != runtime)
        {
            return;
        }

        // The order counts: an uncaught exception logged as an error takes the first arm and is
        // tested against EXCEPTIONS, not ERRORS.
        var (kind, flag) = entry switch
        {
            { IsUncaught: true } => ("Exception", CrashCriteria.EXCEPTIONS),
            { Level: LogLevel.Error } => ("Error", CrashCriteria.ERRORS),
            { Level: LogLevel.Warning } => ("Warning", CrashCriteria.WARNINGS),
            _ => ("", CrashCriteria.NONE),
        };
        // Handle tests the flag again, but testing here spares entries that don't count the cost
        // of Environment.StackTrace.
        if ((CrashCriteria & flag) != 0)
        {
            Handle(flag, kind, entry.Message, entry.Exception?.ToString() ?? Environment.StackTrace);
        }
    }

    /// <summary>The runtime ends the program right after this.</summary>
    private void HandleLastException(object sender, UnhandledExceptionEventArgs last)
    {
        var exception = last.ExceptionObject as Exception;
        Crash("Exception", exception?.Message ?? "", exception?.ToString() ?? "");
    }

    private void Handle(CrashCriteria flag, string kind, string message, string stackTrace)
    {
        if ((CrashCriteria & flag) != 0)
        {
            Crash(kind, message, stackTrace);
        }
    }

    private void Crash(string kind, string message, string stackTrace)
    {
        // Exchange gives back the old value, so one caller sees 0, and the rest see 1 and leave.
        // That also prevents a loop: a warning logged while the report is saved can come back here
        // through HandleLog.
        if (Interlocked.Exchange(ref uncaughtExceptionHasOccurred, 1) == 0)
        {
            LogBreadcrumb($"Crashing on Engine {kind}");
            writer.SaveCrashReport(message, stackTrace, breadcrumbsProvider.GetBreadcrumbs().Select(Quote));
            // Deletes the diary. If it stayed, the next start would turn it into a report under
            // the same path and overwrite this one.
            writer.Dispose();
        }
    }
}
