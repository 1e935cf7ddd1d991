using System.Text.Json;

namespace Zell.Clankers.Backend.Reports;

// The names of the fields are those of the JSON that goes over the line.

/// <summary>Some events of one copy of the game.</summary>
internal sealed class EventBatch
{
    /// <summary>The same when the batch is sent again.</summary>
    public string? Id;
    public string? InstallId;
    public List<JsonElement>? Events;
}

/// <summary>How the game ended badly once.</summary>
internal sealed class CrashReport
{
    /// <summary>The same when the report is sent again.</summary>
    public string? Id;
    public string? InstallId;
    public long TimeStamp;
    public List<ComponentVersion?>? Versions;
    public List<CrashInfo?>? Infos;
    public List<string?>? LoadAddresses;

    /// <summary>The breadcrumbs.</summary>
    public List<string?>? LogMessages;

    public string? Info(int identifier) => Infos?.Find(info => info?.Identifier == identifier)?.Value;

    internal sealed class ComponentVersion
    {
        public string? Component;
        public string? Version;
    }

    internal sealed class CrashInfo
    {
        public int Identifier;
        public string? Value;
    }
}

/// <summary>What a timed test of a level measured.</summary>
internal sealed class PerformanceTest
{
    public string? gameId;
    public string? buildId;
    public string? deviceName;
    public string? deviceId;
    public string? platform;
    public long mts;
    public string? testName;
    public JsonElement captures;
}
