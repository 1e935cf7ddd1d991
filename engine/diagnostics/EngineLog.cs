namespace Zell.Engine.Diagnostics;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>An error is uncaught if it got as far as the engine's own guards: nobody dealt with it.</summary>
public readonly record struct LogEntry(LogLevel Level, string Message, Exception? Exception, bool IsUncaught = false);

/// <summary>The program's log. Whoever wants to keep, show or upload it listens to <see cref="Written"/>.</summary>
public static class EngineLog
{
    [ThreadStatic]
    private static Action<LogEntry>? threadListeners;

    [ThreadStatic]
    private static bool isQuiet;

    /// <summary>Nobody hears of what this thread does, as it would take it for news of the game.</summary>
    public static bool IsThisThreadQuiet
    {
        get => isQuiet;
        set => isQuiet = value;
    }

    /// <summary>Raised for every entry, on the thread that logs.</summary>
    public static event Action<LogEntry>? Written;

    /// <summary>Raised for entries of the subscriber's own thread only: what one test logs stays with that test.</summary>
    public static event Action<LogEntry>? WrittenOnThisThread
    {
        add => threadListeners += value;
        remove => threadListeners -= value;
    }

    internal static bool IsHeard => threadListeners is not null || Written is not null;

    public static void Info(string message) => Write(new LogEntry(LogLevel.Info, message, null));

    public static void Info(LogMessage message)
    {
        if (IsHeard)
        {
            Info(message.Finish());
        }
    }

    public static void Warning(string message) => Write(new LogEntry(LogLevel.Warning, message, null));

    public static void Error(string message, Exception? exception = null) => Write(new LogEntry(LogLevel.Error, message, exception));

    /// <summary>For those who keep a broken part from stopping the others: the exception is a fault of the program.</summary>
    public static void Uncaught(string message, Exception exception) =>
        Write(new LogEntry(LogLevel.Error, message, exception, IsUncaught: true));

    private static void Write(in LogEntry entry)
    {
        if (!isQuiet)
        {
            threadListeners?.Invoke(entry);
            Written?.Invoke(entry);
        }
    }
}
