using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace Zell.Clankers.Backend.Storage;

/// <summary>
/// A file of SQLite. Readers never wait. Changes run one after the other on a thread of their own; those that wait meanwhile share
/// one commit, so that each is on the disk before it is answered, and yet hundreds fit into a second.
/// </summary>
internal class Database : IDisposable
{
    private const int MostInOneCommit = 100;

    private static readonly TimeSpan MinuteToGather = TimeSpan.FromMinutes(1);

    private readonly string connection;
    private readonly BlockingCollection<Change> changes = [];
    private readonly Thread writer;
    private readonly TimeSpan timeToGather;

    /// <param name="path">The file.</param>
    /// <param name="tables">What makes them where they aren't there.</param>
    /// <param name="timeToGather">After how long changes are in the file itself, so that a copy of it has them; else a minute.</param>
    protected Database(string path, string tables, TimeSpan? timeToGather = null)
    {
        this.timeToGather = timeToGather ?? MinuteToGather;
        connection = new SqliteConnectionStringBuilder { DataSource = path, DefaultTimeout = 10 }.ToString();
        try
        {
            using var first = Open();
            first.Run("PRAGMA journal_mode = WAL");
            first.Run(tables);
        }
        catch (SqliteException exception)
        {
            // Or it stays open, and on Windows nobody could move it away.
            SqliteConnection.ClearPool(new SqliteConnection(connection));
            throw new InvalidDataException($"{path} can't be used: {exception.Message}", exception);
        }

        writer = new Thread(Write) { Name = Path.GetFileName(path), IsBackground = true };
        writer.Start();
    }

    public T Read<T>(Func<SqliteConnection, T> read)
    {
        using var open = Open();
        return read(open);
    }

    /// <summary>Makes a change wholly or not at all. An exception undoes it and comes back to whoever asked.</summary>
    public Task<T> Change<T>(Func<SqliteConnection, T> change)
    {
        var asked = new Change<T>(change);
        changes.Add(asked);
        return asked.Done;
    }

    public Task Change(Action<SqliteConnection> change) => Change(open =>
    {
        change(open);
        return true;
    });

    public void Dispose()
    {
        changes.CompleteAdding();
        writer.Join();
        SqliteConnection.ClearPool(new SqliteConnection(connection));
        GC.SuppressFinalize(this);
    }

    private SqliteConnection Open()
    {
        var open = new SqliteConnection(connection);
        open.Open();
        return open;
    }

    private void Write()
    {
        using var open = Open();
        open.Run("PRAGMA synchronous = FULL");
        var together = new List<Change>(MostInOneCommit);
        for (long? due = NextGathering(); !changes.IsCompleted;)
        {
            var wait = due is { } time ? (int)Math.Max(0, time - Environment.TickCount64) : Timeout.Infinite;
            if (!changes.TryTake(out var first, wait))
            {
                due = IsWhole(open) ? null : NextGathering();
                continue;
            }

            together.Add(first);
            while (together.Count < MostInOneCommit && changes.TryTake(out var next))
            {
                together.Add(next);
            }

            Commit(open, together);
            together.Clear();
            due ??= NextGathering();
        }
    }

    private long NextGathering() => Environment.TickCount64 + (long)timeToGather.TotalMilliseconds;

    /// <summary>Brings what lies beside the file into it, as far as no reader still needs the old state.</summary>
    private static bool IsWhole(SqliteConnection open)
    {
        try
        {
            return open.Rows("PRAGMA wal_checkpoint", row => row.GetInt32(1) == row.GetInt32(2)).TrueForAll(isWhole => isWhole);
        }
        catch (SqliteException)
        {
            // On a full disk all stays beside the file, where it is as safe.
            return false;
        }
    }

    private static void Commit(SqliteConnection open, List<Change> together)
    {
        try
        {
            open.Run("BEGIN IMMEDIATE");
            foreach (var change in together)
            {
                change.Make(open);
            }

            open.Run("COMMIT");
        }
        catch (SqliteException exception)
        {
            // A full disk, or a tool that holds the file: nothing of this is stored.
            if (SQLitePCL.raw.sqlite3_get_autocommit(open.Handle) == 0)
            {
                open.Run("ROLLBACK");
            }

            together.ForEach(change => change.Fail(exception));
            return;
        }

        together.ForEach(change => change.Confirm());
    }
}
