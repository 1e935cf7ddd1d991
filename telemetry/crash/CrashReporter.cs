using System.Text.RegularExpressions;
using Zell.Engine.Diagnostics;
using Zell.Vantor;
using static Zell.Vantor.CrashInfoIdentifier;

namespace Zell.CrashAnalytics;

public sealed class CrashReporterException(string message) : Exception(message);

/// <summary>
/// Leaves a report of every bad end, and sends those of earlier runs. After a crash the program ends: at once, or, in the middle of a
/// match, after it.
/// </summary>
public sealed partial class CrashReporter : IDisposable
{
    private readonly ICrashDataProvider crashDataDataProvider;
    private ICrashReporter? vantorCrashReporter;
    private Action<bool>? onSynced;
    private int syncsLeft;

    /// <param name="configuration">What reports say of the program.</param>
    /// <param name="folder">Where they are kept.</param>
    /// <exception cref="CrashReporterException">The version isn't made of three numbers.</exception>
    public CrashReporter(ICrashReporterConfiguration configuration, string folder)
    {
        if (!ThreeNumbers().IsMatch(configuration.AppVersion))
        {
            throw new CrashReporterException(
                $"The version must have the form 'X.Y.Z', not '{configuration.AppVersion}'. Directory.Build.props sets it.");
        }

        crashDataDataProvider = new LocalCrashDataProvider(
            folder, configuration.AppName, configuration.AppVersion, "buildId", configuration.BuildVersion, configuration.CrashCriteria);
    }

    public CrashCriteria CrashCriteria
    {
        get => crashDataDataProvider.CrashCriteria;
        set => crashDataDataProvider.CrashCriteria = value;
    }

    /// <inheritdoc cref="ICrashDataProvider.HasCrashed"/>
    public bool HasCrashed => crashDataDataProvider.HasCrashed;

    public int StoredReports => crashDataDataProvider.GetCrashReportsDtoCount();

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<string> Breadcrumbs => crashDataDataProvider.Breadcrumbs;

    public void SetVantorCrashReporter(ICrashReporter? crashReporter) => vantorCrashReporter = crashReporter;

    public void LogBreadcrumb(string message) => crashDataDataProvider.LogBreadcrumb(message);

    /// <summary>Listens to the log; not while the system has stopped the program.</summary>
    public void Enable() => crashDataDataProvider.EnableLogging();

    public void Disable() => crashDataDataProvider.DisableLogging();

    /// <summary>Crashes as a driver would: no code of ours runs any more.</summary>
    public void ForceHardCrash() => CrashWriter.SimulateNativeCrash();

    public void ForceSoftCrash() => throw new OutOfMemoryException("A developer asked for this crash.");

    /// <summary>Does what an exception in the log would.</summary>
    public void ForceHandleExceptionLog(string logString, string stackTrace) =>
        crashDataDataProvider.ForceHandleExceptionLog(logString, stackTrace);

    /// <summary>Sends the newest reports, one after another. Each is deleted once it is taken; the first that isn't ends it.</summary>
    /// <param name="onSynchronized">Told whether all were taken.</param>
    /// <param name="numberOfReportsToSyncInOneBatch">How many at most.</param>
    public void Sync(Action<bool>? onSynchronized, int numberOfReportsToSyncInOneBatch)
    {
        onSynced = onSynchronized;
        syncsLeft = Math.Min(StoredReports, numberOfReportsToSyncInOneBatch);
        SendCrashes();
    }

    public void Dispose() => crashDataDataProvider.Dispose();

    [GeneratedRegex(@"^\d+\.\d+\.\d+\z")]
    private static partial Regex ThreeNumbers();

    private void SendCrashes()
    {
        if (crashDataDataProvider.GetLastCrashReportDto() is not { } report)
        {
            onSynced?.Invoke(true);
        }
        else if (vantorCrashReporter is { IsNativeInstanceAvailable: true } module)
        {
            SendCrashData(module, report);
        }
        else
        {
            onSynced?.Invoke(false);
        }
    }

    private void SendCrashData(ICrashReporter module, CrashReportDto report)
    {
        module.InitCrashData((long)report.TimeStampUtc);
        foreach (var (component, version) in crashDataDataProvider.GetCrashDataVersions())
        {
            module.AddCrashDataVersion(component, version);
        }

        module.AddCrashDataInfo(VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_GAME_VERSION, report.GameVersion);
        module.AddCrashDataInfo(VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OS_VERSION, report.OsVersion);
        module.AddCrashDataInfo(
            VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_BACKTRACE, $"{report.InternalStackTrace}\n{report.NativeStackTrace}");
        module.AddCrashDataInfo(VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OTHER, DescribeOther(report));
        if (report.LoadAddress.Length > 0)
        {
            module.AddCrashDataLoadAddress($"{Path.GetFileName(Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory))}:{report.LoadAddress}");
        }

        foreach (var breadcrumb in report.Breadcrumbs.Concat(Breadcrumbs))
        {
            module.AddCrashDataLogMessage(breadcrumb);
        }

        NativeAllocationsHandler? handler = null;
        module.SendCrashData(
            result =>
            {
                HandleResult(result);
                handler?.Dispose();
            },
            out handler);
    }

    private static string DescribeOther(CrashReportDto report)
    {
        var other = report.Message.Length == 0 ? report.InternalMessage : $"{report.Message} | {report.InternalMessage}";
        return report.LoadAddress.Length == 0 ? other : $"loadAddress: {report.LoadAddress}\n{other}";
    }

    private void HandleResult(Result result)
    {
        if (result != Result.VANTOR_RESULT_OK)
        {
            EngineLog.Warning($"A crash report was not taken, and stays for the next start: {result}");
            onSynced?.Invoke(false);
            return;
        }

        crashDataDataProvider.Cleanup();
        syncsLeft--;
        if (syncsLeft > 0)
        {
            SendCrashes();
        }
        else
        {
            onSynced?.Invoke(true);
        }
    }
}
