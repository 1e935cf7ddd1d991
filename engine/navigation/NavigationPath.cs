using System.Numerics;

namespace Zell.Engine.Navigation;

/// <summary>A corner of a way, and how the stretch that starts there is passed.</summary>
public readonly record struct PathCorner(Vector3 Position, Area Way);

/// <summary>A way over a mesh. Who gives the same object to each search saves its memory.</summary>
public sealed class NavigationPath
{
    private PathCorner[] corners = new PathCorner[64];

    public int Count { get; private set; }

    /// <summary>Whether it ends where the mesh comes nearest to the goal, as the goal itself can't be reached.</summary>
    public bool IsPartial { get; internal set; }

    public ReadOnlySpan<PathCorner> Corners => corners.AsSpan(0, Count);

    public float Length
    {
        get
        {
            var sum = 0f;
            for (var corner = 1; corner < Count; corner++)
            {
                sum += Vector3.Distance(corners[corner - 1].Position, corners[corner].Position);
            }

            return sum;
        }
    }

    public void Clear() => (Count, IsPartial) = (0, false);

    internal void Add(Vector3 position, Area way = Area.Ground)
    {
        if (Count > 0 && Vector3.DistanceSquared(corners[Count - 1].Position, position) < 1e-4f)
        {
            corners[Count - 1] = way == Area.Ground ? corners[Count - 1] : new PathCorner(position, way);
            return;
        }

        if (Count == corners.Length)
        {
            Array.Resize(ref corners, Count * 2);
        }

        corners[Count++] = new PathCorner(position, way);
    }

    /// <summary>Keeps only what passes: the first and the last corner, and those that the test wants between the ones around them.</summary>
    internal void Thin(Func<PathCorner, PathCorner, PathCorner, bool> isNeeded)
    {
        var kept = Math.Min(1, Count);
        for (var corner = 1; corner < Count; corner++)
        {
            if (corner + 1 == Count || isNeeded(corners[kept - 1], corners[corner], corners[corner + 1]))
            {
                corners[kept++] = corners[corner];
            }
        }

        Count = kept;
    }
}
