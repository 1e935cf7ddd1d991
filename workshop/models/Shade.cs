using System.Collections.Concurrent;
using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>How strongly corners and hollows darken.</summary>
/// <param name="Reach">What is further away takes no light. Near things take more than far ones.</param>
/// <param name="Strength">How dark a point is that sees nothing of the sky.</param>
/// <param name="Ground">The height of a ground that is not part of the mesh.</param>
internal sealed record Shade(float Reach, float Strength, float? Ground = null)
{
    private const int Rays = 72;
    private const float GoldenAngle = 2.39996f;

    /// <summary>Asks for every point how much of the sky it sees, and keeps that with its colour.</summary>
    /// <param name="meshes">The first shades itself and the others, such as its rougher version: what they share looks the same.</param>
    /// <param name="casters">What else takes light from them.</param>
    public void Bake(ReadOnlySpan<MeshDraft> meshes, params ReadOnlySpan<MeshDraft> casters)
    {
        var (points, triangles) = (new List<Vector3>(), new List<int>());
        foreach (var mesh in (ReadOnlySpan<MeshDraft>)[meshes[0], .. casters])
        {
            triangles.AddRange(mesh.Triangles.Select(index => index + points.Count));
            points.AddRange(mesh.Points);
        }

        if (triangles.Count == 0)
        {
            return;
        }

        var tree = new TriangleTree(points, triangles);
        var known = new ConcurrentDictionary<(Vector3 Point, Vector3 Normal), uint>();
        foreach (var mesh in meshes)
        {
            Parallel.For(0, mesh.Points.Count, i =>
            {
                var open = known.GetOrAdd((mesh.Points[i], mesh.Normals[i]), Measure);
                mesh.Colours[i] = mesh.Colours[i] & 0xFFFFFF | open << 24;
            });
        }

        uint Measure((Vector3 Point, Vector3 Normal) at) => Packing.Unsigned(1 - Strength * (1 - OpenSky(tree, at.Point, at.Normal)));
    }

    private float OpenSky(TriangleTree tree, Vector3 point, Vector3 normal)
    {
        var seesGround = Ground is not null && normal.Y < 1;
        if (!seesGround && !tree.HasAnyAbove(point, normal, Reach))
        {
            return 1;
        }

        var u = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) > 0.8f ? Vector3.UnitX : Vector3.UnitY));
        var v = Vector3.Cross(normal, u);
        var from = point + normal * (Reach * 0.012f);
        var free = 0;
        for (var ray = 0; ray < Rays; ray++)
        {
            var (up, flat) = (MathF.Sqrt(1 - (ray + 0.5f) / Rays), MathF.Sqrt((ray + 0.5f) / Rays));
            var (sin, cos) = MathF.SinCos(ray * GoldenAngle);
            var direction = normal * up + (u * cos + v * sin) * flat;
            var reach = Reach * (0.15f + 0.85f * (ray * 0.754878f % 1));
            var meetsGround = direction.Y < 0 && (from.Y - Ground) / -direction.Y < reach;
            if (!meetsGround && !tree.IsHit(from, direction, reach))
            {
                free++;
            }
        }

        return (float)free / Rays;
    }
}
