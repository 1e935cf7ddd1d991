using System.Globalization;
using System.Text.Json;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Backend.Reports;

/// <summary>Keeps what games, match servers and tests report, after a look at its size and form.</summary>
internal sealed class ReportStore(ReportDatabase database)
{
    private const int MostEvents = 1000;
    private const int LongestEvent = 1 << 14;
    private const int LongestText = 1 << 18;

    // What the game says about a crash, by the numbers of its kinds.
    private const int GameVersion = 0;
    private const int OsVersion = 1;
    private const int Backtrace = 2;
    private const int Other = 3;

    private static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public Task KeepEvents(Caller caller, EventBatch batch)
    {
        if (batch.Events is not { Count: <= MostEvents } events || !IsId(batch.Id) || !IsId(batch.InstallId) || !events.TrueForAll(IsEvent))
        {
            throw RpcException.Invalid("This is no batch of events.");
        }

        var version = caller.Version;
        return KeepOnce(batch.Id, open =>
        {
            foreach (var one in events)
            {
                open.Run(
                    "INSERT INTO events (received, install, version, event, params) VALUES (?1, ?2, ?3, ?4, ?5)",
                    Now, batch.InstallId, version, one.GetProperty("id").GetInt64(), one.GetProperty("params").GetRawText());
            }
        });
    }

    public Task KeepCrash(CrashReport report)
    {
        if (!IsId(report.Id) || !IsId(report.InstallId))
        {
            throw RpcException.Invalid("This is no report of a crash.");
        }

        return KeepOnce(report.Id, open => open.Run(
            """
            INSERT INTO crashes (received, install, time, versions, game_version, os_version, backtrace, other, load_addresses, log)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10)
            """,
            Now, report.InstallId, report.TimeStamp, Json(report.Versions), report.Info(GameVersion), report.Info(OsVersion),
            report.Info(Backtrace), report.Info(Other), Json(report.LoadAddresses), Json(report.LogMessages)));
    }

    public Task KeepServerEvent(string name, long match, long player, long funnel, long time, string? team) => database.Keep(open => open.Run(
        "INSERT INTO server_events (received, event, match, player, funnel, time, team) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7)",
        Now, name, match, player, funnel, time, team is { Length: <= 10 } ? team : null));

    /// <summary>Takes in what the runtime left of a match server that crashed in native code, if it did.</summary>
    public async Task TakeCrashOfServer(string folder, int process, long match)
    {
        var frames = NativeStack.Take(Path.Combine(folder, "%p"), process.ToString(CultureInfo.InvariantCulture));
        if (frames.Length == 0)
        {
            return;
        }

        await database.Keep(open => open.Run(
            """
            INSERT INTO crashes (received, install, time, versions, backtrace, other, load_addresses, log, match)
            VALUES (?1, 'server', ?1, '[]', ?2, 'The server of a match crashed.', '[]', '[]', ?3)
            """,
            Now, frames.Length > LongestText ? frames[..LongestText] : frames, match));
    }

    public Task KeepTest(PerformanceTest test)
    {
        if (test.testName is not { Length: > 0 and <= 200 } || test.captures.ValueKind != JsonValueKind.Array)
        {
            throw RpcException.Invalid("This is no performance test.");
        }

        return database.Keep(open => open.Run(
            """
            INSERT INTO performance_tests (received, time, test, game, build, device_name, device, platform, captures)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9)
            """,
            Now, test.mts, test.testName, Short(test.gameId), Short(test.buildId), Short(test.deviceName), Short(test.deviceId), Short(test.platform),
            test.captures.GetRawText()));
    }

    private Task KeepOnce(string? id, Action<Microsoft.Data.Sqlite.SqliteConnection> store) => database.Keep(open =>
    {
        var isNew = open.Run("INSERT OR IGNORE INTO batches (id, received) VALUES (?1, ?2)", id, Now) > 0;
        if (isNew)
        {
            store(open);
        }

        return isNew;
    });

    private static bool IsId(string? text) => text is { Length: > 0 and <= 64 };

    private static bool IsEvent(JsonElement one) =>
        one.ValueKind == JsonValueKind.Object
        && one.TryGetProperty("id", out var id) && id.ValueKind == JsonValueKind.Number && id.TryGetInt64(out _)
        && one.TryGetProperty("params", out var parameters) && parameters.ValueKind == JsonValueKind.Array
        && parameters.GetRawText().Length <= LongestEvent;

    private static string? Short(string? text) => text is { Length: > 200 } ? text[..200] : text;

    private static string Json<T>(List<T>? list) => JsonSerializer.Serialize(list ?? [], RpcMethods.Json);
}
