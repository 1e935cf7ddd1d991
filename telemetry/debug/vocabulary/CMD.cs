namespace Zell.Debugging;

/// <summary>
/// What is left of a console on phones: code still hands it lines, and it runs none. <see cref="DebugMembers"/> does that here.
/// </summary>
public sealed class CMD
{
    private static readonly Lazy<CMD> Shared = new(() => new CMD());

    private CMD()
    {
    }

    public static CMD Instance => Shared.Value;

    public CommandHistory CommandHistory { get; } = new();

    /// <summary>Absent, like the next two.</summary>
    public LogManager? logManager => null;

    public CommandWidgetsManager? commandWidgetsManager => null;

    public CommandsManager? commandsManager => null;

    /// <summary>A step routine that waits for the result goes on in the next frame.</summary>
    public object? ExecuteCommand(string commandLine) => InternalExecuteCommand(commandLine);

    public object? InternalExecuteCommand(string commandLine, bool logResultsInTheConsole = true) => null;
}

public sealed class CommandHistory
{
    public List<string> userInputHistory { get; } = [];
}

public sealed class CommandsManager
{
    private readonly List<CMDCommand> mCommandsList = [];

    public CMDCommand[] Commands => [.. mCommandsList];
}

public sealed class CommandWidgetsManager
{
    public event Action? WidgetUpdatedEvent;

    public void UpdateWidgets() => WidgetUpdatedEvent?.Invoke();
}

public sealed class LogManager
{
    private readonly List<string> m_logEntries = [];

    public event Action? LogClearedEvent;

    public void ClearEntries()
    {
        m_logEntries.Clear();
        LogClearedEvent?.Invoke();
    }
}
