using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>Where something rigid is and how it is turned.</summary>
public readonly record struct RigidPose(Vector3 Position, Quaternion Rotation)
{
    public static RigidPose Identity => new(Vector3.Zero, Quaternion.Identity);

    /// <summary>A point of the rigid thing's own space, in the world.</summary>
    public Vector3 ToWorld(Vector3 point) => Position + Vector3.Transform(point, Rotation);
}
