/*
 * Scores where an action's target is, or which way it faces, compared with the bot and other
 * vehicles. Each Score reads the target's components afresh, reduces them to an input from 0 to 1
 * and lets the factor's response curve turn that into the result. FindFault holds the conditions
 * that Score relies on without testing them again: the action has a target, and a distance range
 * ends above 0.
 */
using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Bots;

/// <summary>Something about the place of the target.</summary>
public abstract class PlaceFactor : DecisionFactorExecutor
{
    /// <summary>
    /// The pattern lists the actions whose target has a place; a new action with a target must be
    /// added here before place factors can be used with it.
    /// </summary>
    public override string? FindFault(Action action, Vector2 range) =>
        action is Action.Collect or Action.DropOff or Action.Chase or Action.Attack ? null : $"{action} has no target to measure.";

    /// <summary>
    /// Read from the entity and not from the traits, so one lookup serves coins, drop zones and
    /// vehicles. The target must carry a Translation.
    /// </summary>
    protected static Vector3 TargetPosition(DecisionContext context) => context.agent.Entities.Read<Translation>(context.target).Value;
}

/// <summary>How far something is from the target.</summary>
public abstract class DistanceFactor : PlaceFactor
{
    /// <summary>
    /// The target check comes first, and its message wins. The end of the range is squared and used
    /// as a divisor, so 0 would leave nothing to divide by; range.X plays no part.
    /// </summary>
    public override string? FindFault(Action action, Vector2 range) =>
        base.FindFault(action, range) ?? (range.Y > 0 ? null : "The range must end above 0.");

    /// <summary>Distances are compared as squares: at half the range the input is a quarter.</summary>
    protected static float SquaredDistanceScore(float squared, DecisionFactor factor) =>
        DecisionFactor.RatioScore(squared, factor.range.Y * factor.range.Y, factor.responseCurve);
}

/// <summary>How far the target is from the bot.</summary>
public sealed class DistanceFromMeFactor : DistanceFactor
{
    /// <summary>
    /// Height counts too, as the distance is taken in all three axes. With range.Y 20 and a target
    /// 10 away, the input is 100 / 400 = 0.25.
    /// </summary>
    public override float Score(DecisionContext context) => SquaredDistanceScore(
        Vector3.DistanceSquared(context.agent.traits.vehicleTrait.position, TargetPosition(context)), context.decisionFactor);
}

/// <summary>How far the target is from some other vehicles: from the nearest one, or on average.</summary>
public abstract class DistanceFromOthersFactor(bool isAverage) : DistanceFactor
{
    /// <summary>
    /// Gathers both the nearest and the summed squared distance in one pass, then picks by
    /// isAverage.
    /// </summary>
    public override float Score(DecisionContext context)
    {
        // Infinity stands for nobody there: RatioScore clamps it to the range, so an empty list
        // gives the input 1, as if the others were far off.
        var (place, nearest, sum) = (TargetPosition(context), float.PositiveInfinity, 0f);
        var others = OthersOf(context.agent.traits);
        foreach (var other in others)
        {
            var distance = Vector3.DistanceSquared(place, other.position);
            nearest = Scalar.Min(nearest, distance);
            sum += distance;
        }

        // The mean is of squares, so far vehicles weigh more: distances 10 and 30 give 500, not 20
        // squared = 400. The count check avoids 0 / 0 and falls back to infinity.
        return SquaredDistanceScore(isAverage && others.Count > 0 ? sum / others.Count : nearest, context.decisionFactor);
    }

    /// <summary>
    /// Chooses whose distances count; the list is only read.
    /// </summary>
    protected abstract List<VehicleTrait> OthersOf(AgentTraits traits);
}

public sealed class DistanceFromAllyFactor() : DistanceFromOthersFactor(isAverage: false)
{
    protected override List<VehicleTrait> OthersOf(AgentTraits traits) => traits.alliesTraits;
}

public sealed class DistanceFromEnemyFactor() : DistanceFromOthersFactor(isAverage: false)
{
    protected override List<VehicleTrait> OthersOf(AgentTraits traits) => traits.enemiesTraits;
}

public sealed class AverageDistanceFromAllAlliesFactor() : DistanceFromOthersFactor(isAverage: true)
{
    protected override List<VehicleTrait> OthersOf(AgentTraits traits) => traits.alliesTraits;
}

public sealed class AverageDistanceFromAllEnemiesFactor() : DistanceFromOthersFactor(isAverage: true)
{
    protected override List<VehicleTrait> OthersOf(AgentTraits traits) => traits.enemiesTraits;
}

/// <summary>Whether the target lies ahead (1), beside (0.5) or behind (0).</summary>
public sealed class InFrontOfMeFactor : PlaceFactor
{
    public override float Score(DecisionContext context)
    {
        // Normalized with its height, while the cosine below uses X and Z only. A target ahead but
        // 45 degrees up thus gives about 0.71 instead of 1.
        var way = Vectors.Normalize(TargetPosition(context) - context.agent.traits.vehicleTrait.position);
        var forward = Vector3.Transform(Vector3.UnitZ, context.agent.rotation);
        var cosine = (way.X * forward.X) + (way.Z * forward.Z);
        // Moves the cosine from -1..1 to 0..1: 60 degrees off the nose is 0.5, which becomes 0.75.
        // The clamp in RatioScore absorbs rounding past either end.
        return DecisionFactor.RatioScore((cosine + 1) / 2, 1, context.decisionFactor.responseCurve);
    }
}

/// <summary>Whether the target looks the same way as the bot (1), or the other way (0).</summary>
public sealed class MyDirectionOffsetToTargetFactor : PlaceFactor
{
    public override float Score(DecisionContext context)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, context.agent.rotation);
        // Needs a Rotation on the target. Only the two headings are compared, so where the target
        // stands makes no difference.
        var other = Vector3.Transform(Vector3.UnitZ, context.agent.Entities.Read<Rotation>(context.target).Value);
        var cosine = (other.X * forward.X) + (other.Z * forward.Z);
        return DecisionFactor.RatioScore((cosine + 1) / 2, 1, context.decisionFactor.responseCurve);
    }
}
