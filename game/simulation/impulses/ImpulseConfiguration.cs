using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>How something throws back what it hits.</summary>
public sealed class ImpulseConfiguration : DataAsset
{
    /// <summary>To the right, up, and along the push.</summary>
    public Vector3 impulseForce;

    /// <summary>In degrees.</summary>
    public Vector3 angularImpulseForce;

    /// <summary>Whether light and heavy targets get the same change of speed.</summary>
    public bool ignoreTargetMass;

    /// <summary>Up to which distance the push has its full strength, and where it has none left. (0, 0) pushes nothing.</summary>
    public Vector2 impulseEffectRange;

    /// <summary>The share of its speed that the target loses first.</summary>
    public float cancelTargetCurrentInertia = 1;

    /// <summary>From 0, straight away from where the push comes from, to 1, the way that it goes.</summary>
    public float positionalVsInertialDirection = 0.5f;

    public ImpulseData ToImpulseData() => new()
    {
        Force = impulseForce,
        AngularForce = angularImpulseForce * Scalar.DegreesToRadians,
        Range = impulseEffectRange,
        IgnoreMass = ignoreTargetMass,
        CancelInertiaPercent = 1 - cancelTargetCurrentInertia,
        PositionalVsInertialDirection = positionalVsInertialDirection,
    };
}
