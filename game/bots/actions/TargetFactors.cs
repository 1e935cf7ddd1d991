/*
 * Scores the condition of the vehicle that a bot might chase or attack. The public Score finds the
 * target's traits in the traits system and passes them, with the response curve, to the protected
 * overload that each factor supplies. A target that isn't found there gets NoScore without
 * reaching the curve.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>Something about another vehicle.</summary>
public abstract class TargetFactor : DecisionFactorExecutor
{
    /// <summary>
    /// Narrower than the check for place factors: coins and drop zones have a place but no vehicle
    /// traits.
    /// </summary>
    public override string? FindFault(Action action, Vector2 range) =>
        action is Action.Chase or Action.Attack ? null : $"{action} has no vehicle for its target.";

    /// <summary>
    /// Sealed so that no factor can skip the lookup; derived classes may count on a vehicle that
    /// was found.
    /// </summary>
    public sealed override float Score(DecisionContext context) =>
        context.agent.traitsSystem!.TryFindVehicle(context.target, out var vehicle)
            ? Score(vehicle, context.decisionFactor.responseCurve)
            : NoScore;

    protected abstract float Score(in VehicleTrait target, Curve curve);
}

public sealed class TargetCollectablesCountFactor : TargetFactor
{
    /// <summary>
    /// The target's own capacity is the divisor, so 3 coins of 4 give 0.75 whatever the bot itself
    /// can hold.
    /// </summary>
    protected override float Score(in VehicleTrait target, Curve curve) =>
        DecisionFactor.RatioScore(target.collectablesCount, target.collectablesCapacity, curve);
}

/// <summary>Whether the target is lost and not back yet.</summary>
public sealed class TargetDisabledFactor : TargetFactor
{
    /// <summary>
    /// Health of 0 or less gives the input 1, else 0. The curve decides whether that attracts or
    /// deters.
    /// </summary>
    protected override float Score(in VehicleTrait target, Curve curve) => DecisionFactor.FlagScore(target.health <= 0, curve);
}

public sealed class TargetStunnedFactor : TargetFactor
{
    protected override float Score(in VehicleTrait target, Curve curve) => DecisionFactor.FlagScore(target.stunned, curve);
}

/// <summary>For tests and special opponents: players don't see it.</summary>
public sealed class TargetHealthFactor : TargetFactor
{
    protected override float Score(in VehicleTrait target, Curve curve) => DecisionFactor.RatioScore(target.health, 1, curve);
}

/// <inheritdoc cref="TargetHealthFactor"/>
public sealed class TargetGadgetGaugeFactor : TargetFactor
{
    protected override float Score(in VehicleTrait target, Curve curve) => DecisionFactor.RatioScore(target.gauge, 1, curve);
}
