using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>What a bot considered when it last decided. Nothing becomes text before somebody reads it.</summary>
/// <param name="highlightColor">Marks the values in the game's log; a clear one leaves them plain.</param>
/// <param name="outputLog">Whether each decision is written there.</param>
public sealed class BrainLog(Color highlightColor, bool outputLog)
{
    private readonly LogEvent?[] lastLogEvents = new LogEvent?[2];

    /// <summary>The last decision on a type of task.</summary>
    public LogEvent? GetLastLogEvent(TaskType taskType) => lastLogEvents[(int)taskType];

    public void AddLogEvent(LogEvent logEvent)
    {
        lastLogEvents[(int)logEvent.TaskType] = logEvent;
        if (outputLog)
        {
            EngineLog.Info(logEvent.ToString(highlightColor, LogEventFormat.Console));
        }
    }
}

public enum LogEventFormat
{
    /// <summary>All that the bot weighed.</summary>
    Console = 0,

    /// <summary>A short line for each action.</summary>
    Debugger = 1,
}

public static class LogUtils
{
    /// <summary>Puts marks around a text that give it a colour where logs are shown; a clear colour needs none.</summary>
    public static string Colorize(string text, Color color) =>
        color == Color.Clear ? text : $"<color=#{uint.RotateLeft(color.ToArgb(), 8):X8}>{text}</color>";
}
