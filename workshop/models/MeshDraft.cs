using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Clankers.Workshop;

/// <summary>A mesh that still grows: painted surfaces, each at its place.</summary>
internal sealed class MeshDraft
{
    private const float LooksUp = 0.5f;
    private const float LooksDown = -0.97f;

    public List<Vector3> Points { get; } = [];

    public List<Vector3> Normals { get; } = [];

    public List<uint> Colours { get; } = [];

    public List<uint> Surfaces { get; } = [];

    /// <summary>For points on the edge of painted lines: the way out of the line, and its width there. Else nothing.</summary>
    public List<(Vector2 Way, float Width)> Lines { get; } = [];

    /// <summary>The colours of what lies beside such points.</summary>
    public List<uint> Surroundings { get; } = [];

    /// <summary>Three indices of points a triangle; the cross product of its first two sides points outwards.</summary>
    public List<int> Triangles { get; } = [];

    /// <summary>For each triangle the middle of the thing that it belongs to, or null if it stands for itself.</summary>
    public List<Vector3?> Homes { get; } = [];

    /// <summary>While set, what is added belongs together and is drawn or left out as one.</summary>
    public Vector3? Home { get; set; }

    /// <param name="surface">What is added.</param>
    /// <param name="paint">Its colour, and how it shines.</param>
    /// <param name="place">Where it goes.</param>
    /// <param name="onlyTop">Only the upper side, lit as if it were flat to its edges: bevels would glitter from afar.</param>
    public void Add(Surface surface, (uint Colour, uint Surface) paint, Matrix4x4 place, bool onlyTop = false)
    {
        var first = Points.Count;
        for (var i = 0; i < surface.Points.Count; i++)
        {
            Points.Add(Vector3.Transform(surface.Points[i], place));
            Normals.Add(Vector3.Normalize(Vector3.TransformNormal(surface.Normals[i], place)));
            Colours.Add(paint.Colour);
            Surfaces.Add(paint.Surface);
            Lines.Add(default);
            Surroundings.Add(0);
        }

        var firstTriangle = Triangles.Count / 3;

        // A mirrored thing would be seen from inside.
        var isMirrored = place.GetDeterminant() < 0;
        for (var i = 0; i < surface.Triangles.Count; i += 3)
        {
            var (a, b, c) = (first + surface.Triangles[i], first + surface.Triangles[i + 1], first + surface.Triangles[i + 2]);
            if (!onlyTop || Lean(a, b, c) > LooksUp)
            {
                Triangles.AddRange(isMirrored ? [a, c, b] : [a, b, c]);
                Homes.Add(Home);
            }
        }

        if (onlyTop)
        {
            PaintLines.Mark(this, firstTriangle);
            CollectionsMarshal.AsSpan(Normals)[first..].Fill(Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, place)));
        }
    }

    public void Move(Vector3 way)
    {
        foreach (ref var point in CollectionsMarshal.AsSpan(Points))
        {
            point += way;
        }
    }

    /// <summary>What lies on the ground shows no underside.</summary>
    public void DropUndersides()
    {
        var (triangles, homes) = (Triangles.ToArray(), Homes.ToArray());
        Triangles.Clear();
        Homes.Clear();
        for (var i = 0; i < triangles.Length; i += 3)
        {
            if (Lean(triangles[i], triangles[i + 1], triangles[i + 2]) > LooksDown)
            {
                Triangles.AddRange(triangles.AsSpan(i, 3));
                Homes.Add(homes[i / 3]);
            }
        }
    }

    private float Lean(int a, int b, int c) => (Normals[a].Y + Normals[b].Y + Normals[c].Y) / 3;
}
