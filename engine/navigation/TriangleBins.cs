using System.Numerics;

namespace Zell.Engine.Navigation;

/// <summary>Which triangles lie in each square of the ground, so that a search looks at a few of them only.</summary>
internal sealed class TriangleBins
{
    public const float Size = 4;

    private readonly Vector2 origin;
    private readonly int[] first;
    private readonly int[] triangles;

    public TriangleBins(Vector3[] vertices, int[] corners)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in vertices)
        {
            (min, max) = (Vector3.Min(min, vertex), Vector3.Max(max, vertex));
        }

        origin = new Vector2(min.X, min.Z);
        Width = vertices.Length == 0 ? 0 : (int)((max.X - min.X) / Size) + 1;
        Depth = vertices.Length == 0 ? 0 : (int)((max.Z - min.Z) / Size) + 1;
        var filled = new List<int>?[Width * Depth];
        for (var corner = 0; corner < corners.Length; corner += 3)
        {
            Fill(filled, corner / 3, vertices[corners[corner]], vertices[corners[corner + 1]], vertices[corners[corner + 2]]);
        }

        first = new int[filled.Length + 1];
        for (var bin = 0; bin < filled.Length; bin++)
        {
            first[bin + 1] = first[bin] + (filled[bin]?.Count ?? 0);
        }

        triangles = [.. filled.SelectMany(bin => bin ?? [])];
    }

    public int Width { get; }

    public int Depth { get; }

    public ReadOnlySpan<int> this[int x, int z] => triangles.AsSpan(first[(z * Width) + x]..first[(z * Width) + x + 1]);

    public int ColumnOf(float x) => (int)MathF.Floor((x - origin.X) / Size);

    public int RowOf(float z) => (int)MathF.Floor((z - origin.Y) / Size);

    /// <summary>How far a point is from the nearest side of its square.</summary>
    public float DistanceToSide(Vector3 point)
    {
        var (x, z) = (point.X - origin.X - (ColumnOf(point.X) * Size), point.Z - origin.Y - (RowOf(point.Z) * Size));
        return MathF.Min(MathF.Min(x, Size - x), MathF.Min(z, Size - z));
    }

    private static bool IsBeyond(Vector3 from, Vector3 to, Vector2 middle)
    {
        var (x, z) = (to.X - from.X, to.Z - from.Z);
        return (x * (middle.Y - from.Z)) - (z * (middle.X - from.X)) + ((MathF.Abs(x) + MathF.Abs(z)) * (Size / 2)) < 0;
    }

    private void Fill(List<int>?[] filled, int triangle, Vector3 a, Vector3 b, Vector3 c)
    {
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (var z = RowOf(low.Z); z <= RowOf(high.Z); z++)
        {
            for (var x = ColumnOf(low.X); x <= ColumnOf(high.X); x++)
            {
                var middle = origin + (new Vector2(x + 0.5f, z + 0.5f) * Size);
                if (!IsBeyond(a, b, middle) && !IsBeyond(b, c, middle) && !IsBeyond(c, a, middle))
                {
                    (filled[(z * Width) + x] ??= []).Add(triangle);
                }
            }
        }
    }
}
