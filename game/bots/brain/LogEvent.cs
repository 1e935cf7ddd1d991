using System.Text;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using static Zell.Clankers.Bots.LogUtils;

namespace Zell.Clankers.Bots;

/// <summary>One decision, and all that the bot could have chosen.</summary>
/// <param name="taskType">What it was about.</param>
/// <param name="selectedAction">The place of the action that the bot chose.</param>
/// <param name="actionsData">The best first.</param>
public sealed class LogEvent(TaskType taskType, int selectedAction, IReadOnlyList<LogActionData> actionsData)
{
    public TaskType TaskType => taskType;

    public LogActionData SelectedAction => actionsData[selectedAction];

    public IReadOnlyList<LogActionData> ActionsData => actionsData;

    public string ToString(Color color, LogEventFormat format) =>
        string.Concat(actionsData.Select(action => action.ToString(color, format) + "\n"));
}

/// <summary>An action, and how much the bot liked it.</summary>
public sealed record LogActionData(
    Action action, int agentId, Entity targetId, float weight, float score, IReadOnlyList<LogDecisionFactorData> factorsData)
{
    public string ToString(Color color, LogEventFormat format) => format switch
    {
        LogEventFormat.Debugger => $"Action: {Colorize($"{action}", color)} [Score: {Number(score, color)}]",
        LogEventFormat.Console => Explain(color),
        _ => throw new ArgumentOutOfRangeException(nameof(format), format, null),
    };

    internal static string Number(float value, Color color) => Colorize(FormattableString.Invariant($"{value}"), color);

    private string Explain(Color color)
    {
        var text = new StringBuilder(Colorize("[AI]:", color))
            .Append($" Agent: {Number(agentId, color)} Action: {Colorize($"{action}", color)} Target: {Colorize($"{targetId}", color)}")
            .Append($" [Score: {Number(score, color)} Weight: {Number(weight, color)}]\n");
        foreach (var factor in factorsData)
        {
            text.Append($"    - {factor.ToString(color)}\n");
        }

        return text.ToString();
    }
}

/// <summary>What one factor said; -1 where the bot didn't ask it, as others were better already.</summary>
public readonly record struct LogDecisionFactorData(string factorType, float score)
{
    public string ToString(Color color) => $"Factor: {Colorize(factorType, color)} [Score: {LogActionData.Number(score, color)}]";
}
