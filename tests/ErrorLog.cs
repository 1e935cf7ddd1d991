using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Tests;

/// <summary>
/// The errors that a test's thread logs. The frame loop catches whatever a rule throws, so those that the test doesn't take fail it here.
/// </summary>
public sealed class ErrorLog : IDisposable
{
    private readonly List<LogEntry> errors = [];

    public ErrorLog() => EngineLog.WrittenOnThisThread += Note;

    /// <summary>The messages so far, which the test expects.</summary>
    public IReadOnlyList<string> Take()
    {
        string[] taken = [.. errors.Select(error => error.Message)];
        errors.Clear();
        return taken;
    }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Note;
        Assert.True(errors.Count == 0, $"Nobody expected: {string.Join('\n', errors.Select(error => $"{error.Message} {error.Exception}"))}");
    }

    private void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry);
        }
    }
}
