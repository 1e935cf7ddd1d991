using Microsoft.Data.Sqlite;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend.Reports;

/// <summary>
/// What anybody may send. It has a file of its own that never grows beyond its limit, so that a flood of it neither fills the disk
/// nor holds up a purchase.
/// </summary>
internal sealed class ReportDatabase(DataFolders folders, IConfiguration configuration) : Database(folders.File("reports.db"), Schema)
{
    private const string Schema = """
        -- All times are seconds since 1970. Everything here was written by strangers.
        CREATE TABLE IF NOT EXISTS batches (
            id TEXT PRIMARY KEY,        -- of what has arrived, so that nothing counts twice
            received INTEGER NOT NULL);

        CREATE TABLE IF NOT EXISTS events (
            received INTEGER NOT NULL,
            install TEXT NOT NULL,      -- the copy of the game that sent it
            version TEXT NOT NULL,
            event INTEGER NOT NULL,     -- such as 8200016
            params TEXT NOT NULL);      -- JSON, in the order of the event
        CREATE INDEX IF NOT EXISTS events_by_kind ON events (event, received);

        CREATE TABLE IF NOT EXISTS server_events (
            received INTEGER NOT NULL,
            event TEXT NOT NULL,        -- CK_MT_DGS_Start or CK_MT_DGS_GameStart
            match INTEGER NOT NULL,
            player INTEGER NOT NULL,
            funnel INTEGER NOT NULL,
            time INTEGER NOT NULL,
            team TEXT);

        CREATE TABLE IF NOT EXISTS crashes (
            received INTEGER NOT NULL,
            install TEXT NOT NULL,
            time INTEGER NOT NULL,      -- of the crash
            versions TEXT NOT NULL,     -- JSON: component and version
            game_version TEXT,
            os_version TEXT,
            backtrace TEXT,
            other TEXT,                 -- what the exception said, or how the program ended
            load_addresses TEXT NOT NULL,
            log TEXT NOT NULL,          -- JSON: the breadcrumbs
            match INTEGER);             -- of a match server

        CREATE TABLE IF NOT EXISTS performance_tests (
            received INTEGER NOT NULL,
            time INTEGER NOT NULL,
            test TEXT NOT NULL,
            game TEXT,
            build TEXT,
            device_name TEXT,
            device TEXT,
            platform TEXT,
            captures TEXT NOT NULL);    -- JSON: [{"id": 0, "metrics": [{"name": "", "value": 0}]}]
        """;

    private static readonly string[] Tables = ["batches", "events", "server_events", "crashes", "performance_tests"];

    // Of about so many bytes. Room is made there alone, or a flood of events would wash away the crashes.
    private const string Largest = """
        SELECT name FROM (
            SELECT 'batches' AS name, 100 * count(*) AS bytes FROM batches
            UNION ALL SELECT 'events', total(100 + octet_length(params)) FROM events
            UNION ALL SELECT 'server_events', 100 * count(*) FROM server_events
            UNION ALL SELECT 'crashes', total(ifnull(octet_length(backtrace), 0) + ifnull(octet_length(other), 0) + octet_length(load_addresses) + octet_length(log)) FROM crashes
            UNION ALL SELECT 'performance_tests', total(octet_length(captures)) FROM performance_tests)
        ORDER BY bytes DESC LIMIT 1
        """;

    private readonly long mostBytes = configuration.GetValue("Reports:Megabytes", 500L) << 20;

    /// <summary>Stores something, after what is oldest has made room for it.</summary>
    public Task<T> Keep<T>(Func<SqliteConnection, T> store) => Change(open =>
    {
        MakeRoom(open);
        return store(open);
    });

    public Task Forget(TimeSpan age) => Change(open =>
    {
        var oldest = DateTimeOffset.UtcNow.Subtract(age).ToUnixTimeSeconds();
        foreach (var table in Tables)
        {
            open.Run($"DELETE FROM {table} WHERE received < ?1", oldest);
        }
    });

    private void MakeRoom(SqliteConnection open)
    {
        // A batch is small beside the tenth that stays free.
        for (var i = 0; i < 10 && UsedBytes(open) > mostBytes / 10 * 9; i++)
        {
            var table = open.Value<string>(Largest);
            open.Run($"DELETE FROM {table} WHERE rowid <= (SELECT min(rowid) + (max(rowid) - min(rowid)) / 10 FROM {table})");
        }
    }

    private static long UsedBytes(SqliteConnection open) => open.Value<long>(
        "SELECT (page_count - freelist_count) * page_size FROM pragma_page_count, pragma_freelist_count, pragma_page_size");
}
