using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Navigation;

namespace Zell.Clankers.Bots;

/// <summary>How a bot drives. Angles are in degrees; a pair of numbers holds for standing still and for full speed.</summary>
public sealed class NavigationProfile : DataAsset
{
    /// <summary>Whether it looks for a new way while it drives.</summary>
    public bool allowPathUpdates;

    /// <summary>The seconds after which it does.</summary>
    public float pathUpdateTime = 1;

    /// <summary>How far ahead it looks, four times as far for bends.</summary>
    public Vector2 samplesDistance = new(2, 10);

    public PhysicsCategories belongsTo;

    /// <summary>What it takes for an obstacle.</summary>
    public PhysicsCategories collidesWith;

    public Vector2 whiskersLength = new(5, 10);

    /// <summary>Between the middle and the outer whiskers: driving straight, and sliding to the right.</summary>
    public Vector2 whiskersAngle = new(5, 90);

    public AreaMask navigableAreas;

    /// <summary>By the angle to where it wants to go, as a share of what the vehicle turns in a second.</summary>
    public Curve steeringCurve = Curve.Constant(0);

    /// <summary>By the sharpest bend ahead, as the same share.</summary>
    public Curve throttleCurve = Curve.Constant(0);

    /// <summary>The share of the top speed to go for, by the last bend in sight.</summary>
    public Curve targetSpeedFromTrackCurve = Curve.Constant(0);

    /// <summary>What is added to it, by how far away an obstacle is.</summary>
    public Curve targetSpeedFromObstacleCurve = Curve.Constant(0);

    /// <summary>As near as that it goes round an obstacle, and by so much at most.</summary>
    public float avoidanceDistance = 20;

    public float minAngleToExitReverse = 60;
    public float minAngleToEnterReverse = 105;

    public bool allowTurnAround;
    public bool allowRightTurn;
    public bool allowJumpThroughWalls;

    public float turnAroundAngleRange = 30;
    public float rightTurnAngleRange = 15;
    public float jumpWallAngleRange = 75;

    /// <summary>What it does is the average of so many ticks.</summary>
    [AboveZero]
    public int inputDataSamples = 5;
}
