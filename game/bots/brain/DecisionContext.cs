using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>An action that a bot could do, and with whom.</summary>
public sealed class DecisionContext
{
    public ActionDefinition actionDefinition = null!;

    /// <summary>The factor that is being evaluated.</summary>
    public DecisionFactor decisionFactor = null!;

    /// <summary>Null for what has no target.</summary>
    public Entity target;

    public Agent agent = null!;
    public float score;

    /// <summary>What each factor said that was asked.</summary>
    public List<float> factorScores { get; } = new(4);

    /// <summary>For the log.</summary>
    internal LogActionData Describe()
    {
        var factors = actionDefinition.decisionFactors.Select((factor, place) =>
            new LogDecisionFactorData(factor.factor.Kind, place < factorScores.Count ? factorScores[place] : -1));
        return new LogActionData(actionDefinition.executor.action, agent.id, target, actionDefinition.weight, score, [.. factors]);
    }
}
