using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>How the body of a vehicle leans and trembles on its wheels.</summary>
public sealed class VehicleMotionAnimationsConfig : DataAsset
{
    public VehicleGForceSimulationConfig gForcesConfig = new();

    public VehicleRotationNoiseAnimationConfig rotationNoiseAnimationConfig = new();

    public VehicleTranslationNoiseAnimationConfig translationNoiseAnimationConfig = new();
}

/// <summary>The spring that holds the body upright against what acceleration does to it.</summary>
[Authored]
public sealed class VehicleGForceSimulationConfig
{
    /// <summary>At rest, and at top speed.</summary>
    public Vector2 stiffness = new(1, 2);

    /// <inheritdoc cref="stiffness"/>
    public Vector2 dampening = new(0.5f, 1);

    public float maxForce = 2;

    public float maxSpeed = 8;

    /// <summary>The degrees that a force of 1 rolls and pitches the body.</summary>
    public Vector2 maxAngle = new(7, 8);
}

/// <summary>A trembling of the body in degrees: roll and pitch.</summary>
[Authored]
public sealed class VehicleRotationNoiseAnimationConfig
{
    public Vector2 frequency;

    public Vector2 amplitude;

    /// <summary>A factor over the share of the top speed.</summary>
    public Curve noiseXBySpeedCurve = Curve.Constant(1);

    /// <inheritdoc cref="noiseXBySpeedCurve"/>
    public Curve noiseYBySpeedCurve = Curve.Constant(1);
}

/// <summary>A shaking of the body along its axes.</summary>
[Authored]
public sealed class VehicleTranslationNoiseAnimationConfig
{
    public Vector3 frequency;

    public Vector3 amplitude;

    /// <inheritdoc cref="VehicleRotationNoiseAnimationConfig.noiseXBySpeedCurve"/>
    public Curve noiseXBySpeedCurve = Curve.Constant(1);

    /// <inheritdoc cref="VehicleRotationNoiseAnimationConfig.noiseXBySpeedCurve"/>
    public Curve noiseYBySpeedCurve = Curve.Constant(1);

    /// <inheritdoc cref="VehicleRotationNoiseAnimationConfig.noiseXBySpeedCurve"/>
    public Curve noiseZBySpeedCurve = Curve.Constant(1);
}
