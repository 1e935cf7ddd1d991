/*
 * Carries one crash from its file to CrashReporter, with texts that start out empty and a check
 * for nulls.
 */
namespace Zell.CrashAnalytics;

/// <summary>A stored report. Its file has these names.</summary>
public sealed record CrashReportDto
{
    /// <summary>Seconds since 1970.</summary>
    public ulong TimeStampUtc { get; init; }

    public string OsVersion { get; init; } = "";

    public string GameVersion { get; init; } = "";

    /// <summary>
    /// If empty, CrashReporter sends InternalMessage alone; otherwise it sends both, joined by " |
    /// ".
    /// </summary>
    public string Message { get; init; } = "";

    /// <summary>
    /// If empty, CrashReporter leaves the address out of what it sends.
    /// </summary>
    public string LoadAddress { get; init; } = "";

    public string EngineFrameworkLoadAddress { get; init; } = "";

    public string NativeStackTrace { get; init; } = "";

    /// <summary>
    /// Sent ahead of NativeStackTrace, with a line break between them, as one backtrace.
    /// </summary>
    public string InternalStackTrace { get; init; } = "";

    public string InternalMessage { get; init; } = "";

    public string[] Breadcrumbs { get; init; } = [];

    /// <summary>A file may say null anywhere.</summary>
    internal bool IsComplete =>
        !new object?[]
        {
            OsVersion, GameVersion, Message, LoadAddress, EngineFrameworkLoadAddress, NativeStackTrace, InternalStackTrace, InternalMessage,
            Breadcrumbs,
        }.Contains(null) && !Breadcrumbs.Contains(null);
}
