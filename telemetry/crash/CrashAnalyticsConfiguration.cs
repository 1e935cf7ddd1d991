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

/// <summary>When the program counts as crashed, and by which name its build is known.</summary>
public sealed class CrashAnalyticsConfiguration : BaseGameConfig
{
    /// <summary>Empty for the commit that the build was made of.</summary>
    public string DefaultBuildId { get; set; } = "";

    public string AndroidBuildId { get; set; } = "";

    public string IosBuildId { get; set; } = "";

    public CrashCriteria CrashCriteria { get; set; } = CrashCriteria.EXCEPTIONS;

    public bool AppendArchToBuildId { get; set; }
}
