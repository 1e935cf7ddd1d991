using System.Numerics;

namespace Zell.Clankers.Presentation;

/// <summary>Where a camera stands, how it is turned, and the height of its picture in degrees.</summary>
public readonly record struct CameraState(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    public static readonly CameraState Default = new(Vector3.Zero, Quaternion.Identity, 58);
}
