using Zell.Debugging;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>Lets developers see that a bad end leaves its report, and what would stand in it.</summary>
internal sealed class CrashReporterConsoleCommands : IDisposable
{
    private const string Group = "Crash reports";

    private readonly CrashReporter crashReporter;

    public CrashReporterConsoleCommands(CrashReporter crashReporter)
    {
        this.crashReporter = crashReporter;
        DebugMembers.Current.Add(this);
    }

    [CMDLabel("Stored reports", groupPath: Group)]
    public int StoredReports => crashReporter.StoredReports;

    [CMDButton(nameof(ForceHardCrash), groupPath: Group)]
    public void ForceHardCrash() => CrashWriter.SimulateNativeCrash();

    [CMDButton(nameof(ForceSoftCrash), groupPath: Group)]
    public void ForceSoftCrash() => throw new OutOfMemoryException("A developer asked for this crash.");

    [CMDButton(nameof(LogBreadcrumb), groupPath: Group)]
    public void LogBreadcrumb() => crashReporter.LogBreadcrumb("Logging breadcrumb TEST");

    [CMDButton(nameof(PrintBreadcrumbs), groupPath: Group)]
    public void PrintBreadcrumbs()
    {
        EngineLog.Info("BEGIN OF BREADCRUMBS -----------------");
        foreach (var breadcrumb in crashReporter.Breadcrumbs)
        {
            EngineLog.Info(breadcrumb);
        }

        EngineLog.Info("END OF BREADCRUMBS -------------------");
    }

    public void Dispose() => DebugMembers.Current.Remove(this);
}
