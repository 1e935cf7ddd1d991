using System.Text;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>One of the things that a bot could have done, and how it liked it.</summary>
public readonly record struct LogActionData(Action action, Entity targetId, float weight, float score);

/// <summary>What a bot considered when it last decided. Nothing becomes text before somebody reads it.</summary>
public sealed class BrainLog
{
    private readonly List<LogActionData> actions = [];

    /// <summary>The best first.</summary>
    public IReadOnlyList<LogActionData> Actions => actions;

    /// <summary>The one line that fits above a vehicle.</summary>
    public string Short => actions.Count == 0 ? "" : FormattableString.Invariant($"Action: {actions[0].action} [Score: {actions[0].score:0.00}]");

    public void AddLogEvent(IReadOnlyList<DecisionContext> candidates, int agentId, bool output)
    {
        actions.Clear();
        foreach (var candidate in candidates)
        {
            var definition = candidate.actionDefinition;
            actions.Add(new LogActionData(definition.executor.action, candidate.target, definition.weight, candidate.score));
        }

        if (output)
        {
            EngineLog.Info($"[AI]: Agent: {agentId}{this}");
        }
    }

    public override string ToString()
    {
        var text = new StringBuilder();
        foreach (var (action, target, weight, score) in actions)
        {
            text.Append(FormattableString.Invariant($" Action: {action} Target: {target} [Score: {score} Weight: {weight}]\n"));
        }

        return text.ToString();
    }
}
