using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>How a picture shakes, written for a blow along the forward axis.</summary>
public sealed class ShakeSignal : DataAsset
{
    /// <summary>In seconds; 0 for one without an end, whose curves run over and over within each second.</summary>
    public float duration;

    /// <summary>In metres, for a blow of strength 1.</summary>
    public Curve x = Curve.Constant(0);

    /// <inheritdoc cref="x"/>
    public Curve y = Curve.Constant(0);

    /// <inheritdoc cref="x"/>
    public Curve z = Curve.Constant(0);

    /// <summary>In degrees, for a blow of strength 1.</summary>
    public Curve turnX = Curve.Constant(0);

    /// <inheritdoc cref="turnX"/>
    public Curve turnY = Curve.Constant(0);

    /// <inheritdoc cref="turnX"/>
    public Curve turnZ = Curve.Constant(0);

    public (Vector3 Position, Quaternion Rotation) Sample(float time)
    {
        time = duration > 0 ? time : Scalar.Wrap(time, 1);
        return (
            new Vector3(x.Evaluate(time), y.Evaluate(time), z.Evaluate(time)),
            Quaternion.FromEuler(turnX.Evaluate(time), turnY.Evaluate(time), turnZ.Evaluate(time)));
    }
}
