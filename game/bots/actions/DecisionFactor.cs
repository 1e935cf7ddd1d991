using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>One of the things that make an action more or less attractive.</summary>
public sealed class DecisionFactor
{
    public DecisionFactorExecutor factor = null!;

    /// <summary>How much the bot likes what was measured: from 0 to 1, for an input from 0 to 1.</summary>
    public Curve responseCurve = Curve.Constant(1);

    /// <summary>The bounds of what is measured; most factors have their own or use the upper one only.</summary>
    public Vector2 range;

    public float Score(DecisionContext context) => factor.Score(context);

    public static float RatioScore(float value, float max, Curve curve) => curve.Evaluate(Scalar.Clamp(value, 0, max) / max);

    public static float ComparisonScore(float lhs, float rhs, float min, float max, Curve curve) =>
        curve.Evaluate((Scalar.Clamp(lhs - rhs, min, max) - min) / (max - min));

    public static float FlagScore(bool flag, Curve curve) => curve.Evaluate(flag ? 1 : 0);
}

/// <summary>Measures something for a candidate.</summary>
public abstract class DecisionFactorExecutor : DataAsset
{
    /// <summary>What a factor says that can't be measured there. It rules the candidate out.</summary>
    protected const float NoScore = -1;

    /// <summary>What it measures, for the log.</summary>
    public string Kind => GetType().Name[..^"Factor".Length];

    /// <summary>Why an action can't have this factor; null if it can. The content build asks.</summary>
    public virtual string? FindFault(Action action, Vector2 range) => null;

    public abstract float Score(DecisionContext context);
}
