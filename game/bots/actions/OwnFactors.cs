/*
 * Scores the bot's own condition: its load, gauge, health and how long ago it last did the action.
 * The first three come from vehicleTrait, which Agent refreshes before the brain runs; the last
 * comes from the brain's record. RatioScore clamps each value before the curve sees it.
 */
using System.Numerics;

namespace Zell.Clankers.Bots;

/// <summary>How full of coins the bot is.</summary>
public sealed class MyCollectablesCountFactor : DecisionFactorExecutor
{
    /// <summary>
    /// The capacity is the divisor and must be above 0: 2 coins of 5 give 0.4.
    /// </summary>
    public override float Score(DecisionContext context) => DecisionFactor.RatioScore(
        context.agent.traits.vehicleTrait.collectablesCount,
        context.agent.traits.vehicleTrait.collectablesCapacity,
        context.decisionFactor.responseCurve);
}

public sealed class MyGadgetGaugeFactor : DecisionFactorExecutor
{
    public override float Score(DecisionContext context) =>
        DecisionFactor.RatioScore(context.agent.traits.vehicleTrait.gauge, 1, context.decisionFactor.responseCurve);
}

public sealed class MyHealthFactor : DecisionFactorExecutor
{
    public override float Score(DecisionContext context) =>
        DecisionFactor.RatioScore(context.agent.traits.vehicleTrait.health, 1, context.decisionFactor.responseCurve);
}

/// <summary>How long the bot hasn't done this.</summary>
public sealed class TimeSinceLastExecutionFactor : DecisionFactorExecutor
{
    /// <summary>
    /// range.Y is the number of seconds that counts as long, and the divisor in Score.
    /// </summary>
    public override string? FindFault(Action action, Vector2 range) => range.Y > 0 ? null : "The range must end above 0.";

    public override float Score(DecisionContext context)
    {
        var (agent, factor) = (context.agent, context.decisionFactor);
        // Looked up by the action being scored. Last done at 30, now 45 and range.Y 20 give 15 /
        // 20 = 0.75; from 50 on the input stays at 1.
        var since = agent.Now - agent.brain!.GetLastExecution(context.actionDefinition.executor.action);
        return DecisionFactor.RatioScore(since, factor.range.Y, factor.responseCurve);
    }
}
