using Orvane.Core;

namespace Zell.CrashAnalytics;

/// <summary>What reports say of the program, and when there is one.</summary>
public interface ICrashReporterConfiguration
{
    string AppName { get; }

    /// <summary>Three numbers.</summary>
    string AppVersion { get; }

    string BuildVersion { get; }

    CrashCriteria CrashCriteria { get; }
}

/// <summary>Takes it from the content and from the build.</summary>
public sealed class CrashReporterConfigurationImpl(CrashAnalyticsConfiguration configuration) : ICrashReporterConfiguration
{
    public string AppName => "Clankers";

    public string AppVersion => ProgramVersion.Numbers;

    public string BuildVersion
    {
        get
        {
            var build = configuration.DefaultBuildId.Length > 0 ? configuration.DefaultBuildId : ProgramVersion.Commit;
            return configuration.AppendArchToBuildId && ProcessorType.Name == "arm64-v8a" ? build + "arm64" : build;
        }
    }

    public CrashCriteria CrashCriteria => configuration.CrashCriteria;
}
