using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Clankers.Rendering;

/// <summary>The planes around what a picture shows, pointing inwards.</summary>
public struct Frustum
{
    private const int Count = 6;

    private Planes planes;

    /// <param name="worldToClip">View times projection.</param>
    public Frustum(in Matrix4x4 worldToClip)
    {
        var m = worldToClip;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43), w = new(m.M14, m.M24, m.M34, m.M44);
        planes[0] = Normalise(w + x);
        planes[1] = Normalise(w - x);
        planes[2] = Normalise(w + y);
        planes[3] = Normalise(w - y);
        planes[4] = Normalise(w + z);
        planes[5] = Normalise(w - z);
    }

    /// <summary>Whether any of a ball may be inside.</summary>
    public readonly bool Sees(Vector3 centre, float radius)
    {
        for (var i = 0; i < Count; i++)
        {
            if (Vector4.Dot(planes[i], new Vector4(centre, 1)) < -radius)
            {
                return false;
            }
        }

        return true;
    }

    private static Vector4 Normalise(Vector4 plane) => plane / plane.AsVector3().Length();

    [InlineArray(Count)]
    private struct Planes
    {
        private Vector4 first;
    }
}
