using Orvane.Core;

namespace Zell.CrashAnalytics;

/// <summary>Which kinds of log entries end the program with a report.</summary>
[Flags]
public enum CrashCriteria
{
    NONE = 0,
    WARNINGS = 1,
    ERRORS = 2,
    EXCEPTIONS = 4,
}

/// <summary>When the program counts as crashed.</summary>
public sealed class CrashAnalyticsConfiguration : BaseGameConfig
{
    public CrashCriteria CrashCriteria { get; set; } = CrashCriteria.EXCEPTIONS;
}
