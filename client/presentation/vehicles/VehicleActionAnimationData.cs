using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>How a part of a vehicle wobbles once: metres and degrees over time from 0 to 1.</summary>
public sealed class VehicleActionAnimationData : DataAsset
{
    /// <summary>In seconds.</summary>
    public float length;

    public Curve posX = Curve.Constant(0);

    public Curve posY = Curve.Constant(0);

    public Curve posZ = Curve.Constant(0);

    public Curve rotX = Curve.Constant(0);

    public Curve rotY = Curve.Constant(0);

    public Curve rotZ = Curve.Constant(0);

    /// <param name="time">In seconds.</param>
    public Vector3 SampleLocalPosition(float time) => Sample(time, posX, posY, posZ);

    /// <inheritdoc cref="SampleLocalPosition"/>
    public Quaternion SampleLocalRotation(float time) => Quaternion.FromEuler(SampleLocalRotationEuler(time));

    /// <inheritdoc cref="SampleLocalPosition"/>
    public Vector3 SampleLocalRotationEuler(float time) => Sample(time, rotX, rotY, rotZ);

    private Vector3 Sample(float time, Curve x, Curve y, Curve z)
    {
        var part = length > 0 ? Scalar.Saturate(time / length) : 1;
        return new Vector3(x.Evaluate(part), y.Evaluate(part), z.Evaluate(part));
    }
}
