using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>The part of the shadow map that serves one stretch of the camera's view.</summary>
internal struct ShadowSlice
{
    public int OffsetX;
    public int OffsetY;
    public int Resolution;
    public Matrix4x4 View;
    public Matrix4x4 Projection;

    /// <summary>From the world to the slice's part of the map, 0 to 1, with the depth there.</summary>
    public Matrix4x4 WorldToShadow;

    /// <summary>The ball around what the slice covers: its centre and radius.</summary>
    public Vector4 Sphere;
}
