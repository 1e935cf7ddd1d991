using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Matrices from the world to a picture. Depth goes from -1 to 1, as OpenGL wants it; the system's own give 0 to 1.</summary>
public static class ViewProjection
{
    /// <summary>Right +x, up +y, forward -z. The world counts forward as +z, so this mirrors it.</summary>
    public static Matrix4x4 Look(Vector3 from, Vector3 forward, Vector3 up)
    {
        var f = Vector3.Normalize(forward);
        var r = Vector3.Normalize(Vector3.Cross(MathF.Abs(Vector3.Dot(f, up)) > 0.9999f * up.Length() ? Vector3.UnitZ : up, f));
        var u = Vector3.Cross(f, r);
        return new Matrix4x4(
            r.X, u.X, -f.X, 0,
            r.Y, u.Y, -f.Y, 0,
            r.Z, u.Z, -f.Z, 0,
            -Vector3.Dot(r, from), -Vector3.Dot(u, from), Vector3.Dot(f, from), 1);
    }

    public static Matrix4x4 Perspective(float height, float aspect, float near, float far)
    {
        var y = 1 / MathF.Tan(height / 2);
        return new Matrix4x4(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (far + near) / (near - far), -1,
            0, 0, 2 * far * near / (near - far), 0);
    }

    public static Matrix4x4 Flat(float width, float height, float near, float far) => new(
        2 / width, 0, 0, 0,
        0, 2 / height, 0, 0,
        0, 0, -2 / (far - near), 0,
        0, 0, -(far + near) / (far - near), 1);
}
