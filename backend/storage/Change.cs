using Microsoft.Data.Sqlite;

namespace Zell.Clankers.Backend.Storage;

/// <summary>A change that waits for its turn, and for the commit that it shares with others.</summary>
internal abstract class Change
{
    /// <summary>Makes the change, or undoes what was done of it.</summary>
    public abstract void Make(SqliteConnection open);

    public abstract void Confirm();

    public abstract void Fail(Exception exception);
}

internal sealed class Change<T>(Func<SqliteConnection, T> work) : Change
{
    private readonly TaskCompletionSource<T> done = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private T result = default!;
    private Exception? fault;

    public Task<T> Done => done.Task;

    public override void Make(SqliteConnection open)
    {
        open.Run("SAVEPOINT change");
        try
        {
            result = work(open);
        }
        catch (Exception exception)
        {
            fault = exception;
            open.Run("ROLLBACK TO change");
        }

        open.Run("RELEASE change");
    }

    public override void Confirm()
    {
        if (fault is null)
        {
            done.SetResult(result);
        }
        else
        {
            done.SetException(fault);
        }
    }

    public override void Fail(Exception exception) => done.TrySetException(fault ?? exception);
}
