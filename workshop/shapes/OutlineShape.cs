using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A flat outline made thick along z, its corners rounded and both faces bevelled.</summary>
internal static class OutlineShape
{
    private const float FineBevel = 0.15f;
    private const float SamePlace = 1e-8f;

    public static Surface Build(IReadOnlyList<Vector2> outline, float thickness, float bevel, float corner, float cell, float? band = null)
    {
        bevel = MathF.Min(bevel, thickness / 2);
        var line = Profile.Round(Anticlockwise(outline), closed: true, MathF.Max(corner, bevel), cell);
        var surface = new Surface();
        AddRim(surface, [.. line, line[0]], Rings(thickness, bevel, cell));

        if (band is { } width)
        {
            AddBand(surface, [.. line, line[0]], thickness / 2, width);
            return surface.Finish();
        }

        var face = FaceOf(line, bevel);
        var triangles = Triangulation.Of(face);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var first = surface.Points.Count;
            foreach (var point in face)
            {
                surface.Add(new Vector3(point, side * thickness / 2), new Vector3(0, 0, side));
            }

            surface.Triangles.AddRange(triangles.Select(index => first + index));
        }

        return surface.Finish();
    }

    private static IReadOnlyList<Vector2> Anticlockwise(IReadOnlyList<Vector2> outline)
    {
        var area = 0f;
        for (var i = 0; i < outline.Count; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Count]);
            area += a.X * b.Y - b.X * a.Y;
        }

        return area > 0 ? outline : [.. outline.Reverse()];
    }

    /// <summary>Copies of the outline from face to face: how far inside they run, at which depth, and how the normal leans.</summary>
    private static List<(float Inset, float Z, float Lean)> Rings(float thickness, float bevel, float cell)
    {
        var steps = bevel > FineBevel ? 2 : bevel > 0 ? 1 : 0;
        var back = new List<(float Inset, float Z, float Lean)>();
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI / 2 * (steps == 0 ? 1 : (float)i / steps));
            back.Add((bevel * (1 - sin), -thickness / 2 + bevel * (1 - cos), -cos));
        }

        var rings = new List<(float Inset, float Z, float Lean)>(back);
        var flat = thickness / 2 - bevel;
        var stretches = Math.Max(1, (int)MathF.Ceiling(2 * flat / cell));
        for (var i = 1; i < stretches; i++)
        {
            rings.Add((0, flat * (2f * i / stretches - 1), 0));
        }

        rings.AddRange(back.AsEnumerable().Reverse().Select(ring => (ring.Inset, -ring.Z, -ring.Lean)));
        return rings;
    }

    private static void AddRim(Surface surface, List<ProfilePoint> line, List<(float Inset, float Z, float Lean)> rings)
    {
        foreach (var (inset, z, lean) in rings)
        {
            var upright = MathF.Sqrt(MathF.Max(0, 1 - lean * lean));
            foreach (var (at, normal) in line)
            {
                surface.Add(new Vector3(at - normal * inset, z), Vector3.Normalize(new Vector3(normal * upright, lean)));
            }
        }

        surface.JoinRows(0, rings.Count, line.Count);
    }

    private static void AddBand(Surface surface, List<ProfilePoint> line, float height, float width)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var first = surface.Points.Count;
            foreach (var inset in (ReadOnlySpan<float>)[0, width])
            {
                foreach (var (at, normal) in line)
                {
                    surface.Add(new Vector3(at - normal * inset, side * height), new Vector3(0, 0, side));
                }
            }

            surface.JoinRows(first, 2, line.Count);
        }
    }

    private static List<Vector2> FaceOf(List<ProfilePoint> line, float inset)
    {
        var face = new List<Vector2>();
        foreach (var (at, normal) in line)
        {
            var point = at - normal * inset;
            if (face.Count == 0 || Vector2.DistanceSquared(face[^1], point) > SamePlace)
            {
                face.Add(point);
            }
        }

        if (Vector2.DistanceSquared(face[0], face[^1]) < SamePlace)
        {
            face.RemoveAt(face.Count - 1);
        }

        return face;
    }
}
