/*
 * Puts parts of CrashReporter on the debug console as a label, commands and buttons, which pass
 * straight on to the reporter. The constructor registers the object with DebugMembers, and Dispose
 * only takes it out again; the reporter belongs to whoever handed it in.
 */
using Zell.Debugging;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>Lets developers see that a bad end leaves its report, and what would stand in it.</summary>
public sealed class CrashReporterConsoleCommands : IDisposable
{
    private const string Group = "Crash reports";

    private readonly CrashReporter crashReporter;

    public CrashReporterConsoleCommands(CrashReporter crashReporter)
    {
        this.crashReporter = crashReporter;
        DebugMembers.Current.Add(this);
    }

    /// <summary>
    /// Asks the reporter at each read, so the number falls as reports are sent and deleted.
    /// </summary>
    [CMDLabel("Stored reports", groupPath: Group)]
    public int StoredReports => crashReporter.StoredReports;

    [CMDCommand("Crashes as a driver would", hiddenInList: true)]
    [CMDButton(groupPath: Group)]
    public void ForceHardCrash() => crashReporter.ForceHardCrash();

    /// <summary>
    /// The OutOfMemoryException leaves through this method to whatever executed the command.
    /// </summary>
    [CMDCommand("Throws an exception that nobody catches", hiddenInList: true)]
    [CMDButton(groupPath: Group)]
    public void ForceSoftCrash() => crashReporter.ForceSoftCrash();

    /// <summary>
    /// Nothing is thrown here: the two fixed texts go directly to the handling that a logged
    /// exception would get.
    /// </summary>
    [CMDCommand("Makes a report of an exception that there was none of", hiddenInList: true)]
    [CMDButton(groupPath: Group)]
    public void ForceHandleExceptionLog() => crashReporter.ForceHandleExceptionLog("Test log string", "Test stack trace");

    [CMDCommand("Leaves a breadcrumb", hiddenInList: true)]
    [CMDButton(groupPath: Group)]
    public void LogBreadcrumb() => crashReporter.LogBreadcrumb("Logging breadcrumb TEST");

    [CMDCommand("Writes all breadcrumbs to the log", hiddenInList: true)]
    [CMDButton(groupPath: Group)]
    public void PrintBreadcrumbs()
    {
        EngineLog.Info("BEGIN OF BREADCRUMBS -----------------");
        // Comes oldest first, so the log shows the notes in the order they were made.
        foreach (var breadcrumb in crashReporter.Breadcrumbs)
        {
            EngineLog.Info(breadcrumb);
        }

        EngineLog.Info("END OF BREADCRUMBS -------------------");
    }

    public void Dispose() => DebugMembers.Current.Remove(this);
}
