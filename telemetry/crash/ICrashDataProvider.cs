namespace Zell.CrashAnalytics;

/// <summary>Notices crashes, and keeps the reports of them until they are sent.</summary>
internal interface ICrashDataProvider : IDisposable
{
    /// <summary>Whether the program has to end. It may play on until then.</summary>
    bool HasCrashed { get; }

    /// <summary>Oldest first.</summary>
    IReadOnlyList<string> Breadcrumbs { get; }

    CrashCriteria CrashCriteria { get; set; }

    /// <summary>Deletes the report that was read last.</summary>
    void Cleanup();

    void EnableLogging();

    void DisableLogging();

    void ForceHandleExceptionLog(string logString, string stackTrace);

    void LogBreadcrumb(string message);

    /// <summary>The newest report that can be read; nothing if there is none. The same until <see cref="Cleanup"/>.</summary>
    CrashReportDto? GetLastCrashReportDto();

    /// <summary>What the program is made of, with versions, in their order.</summary>
    IReadOnlyList<(string Component, string Version)> GetCrashDataVersions();

    int GetCrashReportsDtoCount();
}
