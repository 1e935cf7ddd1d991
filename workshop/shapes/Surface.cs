using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>The skin of one shape, centred on its own origin. While it grows, triangles may have any winding.</summary>
internal sealed class Surface
{
    private const float SamePoint = 1 / 4096f;
    private const float FlatTriangle = 1e-14f;

    public List<Vector3> Points { get; } = [];

    public List<Vector3> Normals { get; } = [];

    /// <summary>Three indices of points a triangle.</summary>
    public List<int> Triangles { get; } = [];

    public int Add(Vector3 point, Vector3 normal)
    {
        Points.Add(point);
        Normals.Add(normal);
        return Points.Count - 1;
    }

    /// <summary>Joins rows of points of equal length that were added one after the other.</summary>
    public void JoinRows(int first, int rows, int length)
    {
        for (var row = 0; row + 1 < rows; row++)
        {
            for (var i = 0; i + 1 < length; i++)
            {
                var at = first + row * length + i;
                Triangles.AddRange([at, at + 1, at + length + 1, at, at + length + 1, at + length]);
            }
        }
    }

    /// <summary>Moves every point; normals change as the bent skin asks for.</summary>
    public Surface Change(Func<Vector3, Vector3, (Vector3 Point, Vector3 Normal)> change)
    {
        for (var i = 0; i < Points.Count; i++)
        {
            var (point, normal) = change(Points[i], Normals[i]);
            (Points[i], Normals[i]) = (point, Vector3.Normalize(normal));
        }

        return this;
    }

    /// <summary>Joins points that agree in place and normal, drops triangles without an area and turns the others outwards.</summary>
    public Surface Finish()
    {
        var newIndices = JoinEqualPoints();
        var kept = 0;
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            var (a, b, c) = (newIndices[Triangles[i]], newIndices[Triangles[i + 1]], newIndices[Triangles[i + 2]]);
            var face = Vector3.Cross(Points[b] - Points[a], Points[c] - Points[a]);
            if (face.LengthSquared() < FlatTriangle)
            {
                continue;
            }

            var outwards = Vector3.Dot(face, Normals[a] + Normals[b] + Normals[c]) > 0;
            (Triangles[kept], Triangles[kept + 1], Triangles[kept + 2]) = outwards ? (a, b, c) : (a, c, b);
            kept += 3;
        }

        Triangles.RemoveRange(kept, Triangles.Count - kept);
        return this;
    }

    private int[] JoinEqualPoints()
    {
        var known = new Dictionary<(Vector3 Point, Vector3 Normal), int>();
        var newIndices = new int[Points.Count];
        for (var i = 0; i < Points.Count; i++)
        {
            var key = (Coarse(Points[i]), Coarse(Normals[i]));
            if (!known.TryGetValue(key, out newIndices[i]))
            {
                newIndices[i] = known.Count;
                (Points[known.Count], Normals[known.Count]) = (Points[i], Normals[i]);
                known.Add(key, newIndices[i]);
            }
        }

        Points.RemoveRange(known.Count, Points.Count - known.Count);
        Normals.RemoveRange(known.Count, Normals.Count - known.Count);
        return newIndices;

        static Vector3 Coarse(Vector3 v) => new(MathF.Round(v.X / SamePoint), MathF.Round(v.Y / SamePoint), MathF.Round(v.Z / SamePoint));
    }
}
