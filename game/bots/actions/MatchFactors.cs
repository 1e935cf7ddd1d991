using System.Numerics;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Bots;

/// <summary>How many coins lie about; more than three count as three.</summary>
public sealed class CollectablesAvailableFactor : DecisionFactorExecutor
{
    public override float Score(DecisionContext context) =>
        DecisionFactor.RatioScore(context.agent.traits.collectableTraits.Count, 3, context.decisionFactor.responseCurve);
}

public sealed class EnemiesCountFactor : DecisionFactorExecutor
{
    public override float Score(DecisionContext context) =>
        DecisionFactor.RatioScore(context.agent.traits.enemiesTraits.Count, 3, context.decisionFactor.responseCurve);
}

/// <summary>By how many coins the bot's team leads.</summary>
public sealed class ScoreFactor : DecisionFactorExecutor
{
    public override string? FindFault(Action action, Vector2 range) => range.Y > range.X ? null : "The range must end above its start.";

    public override float Score(DecisionContext context)
    {
        var (own, others) = (0, 0);
        foreach (var zone in context.agent.traitsSystem!.DropZoneTraits)
        {
            if (zone.team == context.agent.traits.vehicleTrait.team)
            {
                own += zone.collectablesCount;
            }
            else
            {
                others += zone.collectablesCount;
            }
        }

        var factor = context.decisionFactor;
        return DecisionFactor.ComparisonScore(own, others, factor.range.X, factor.range.Y, factor.responseCurve);
    }
}

/// <summary>How much of the match is left: from 1 at its start to 0 at its end, and 0 where it has none.</summary>
public sealed class TimerFactor : DecisionFactorExecutor
{
    private const float LongTime = 999;

    public override float Score(DecisionContext context)
    {
        var (timer, duration) = context.agent.Session.GetSessionState<GamemodeSimulationState>() is VorazAreVudeSimulationState mode
            ? (mode.CurrentGamemodeTimer, mode.MatchDurationSecs)
            : (0, LongTime);
        return DecisionFactor.RatioScore(timer, duration, context.decisionFactor.responseCurve);
    }
}
