using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>Where a gadget looks for targets and which it likes best.</summary>
[Authored]
public sealed class GadgetTargetDetection
{
    /// <summary>What it costs a target to stand aside: 0.1 as much as 50 metres.</summary>
    public float angleToTargetPriority;

    /// <summary>From 0, rather targets below, to 1, rather those above.</summary>
    public float targetHeightPriority = 0.5f;

    /// <summary>When its y is not 0, the height of targets does not matter.</summary>
    public Vector2 maxAimingOffsetRotation;

    public DetectionAreaData[] detectionAreas = [new()];

    /// <summary>A cone that opens from a point of the vehicle. Angles are in degrees.</summary>
    [Authored]
    public sealed class DetectionAreaData
    {
        /// <summary>In the vehicle's own space.</summary>
        public Vector3 position;

        /// <summary>The least and the greatest distance of a target.</summary>
        public Vector2 range = new(0, 10);

        /// <summary>How far the cone is turned to the right.</summary>
        public float lookAtAngle;

        /// <summary>How wide it opens, from edge to edge.</summary>
        public float rangeAngle = 45;

        public GadgetDetectionArea.AreaType type;

        public GadgetDetectionArea ToDetectionArea() => new()
        {
            Position = position,
            RangeMin = range.X,
            RangeMax = range.Y,
            LookAtRotation = Quaternion.AboutAxis(float3Ext.up, lookAtAngle),
            RangeAngle = rangeAngle * 0.5f * Scalar.DegreesToRadians,
            Type = type,
        };
    }
}
