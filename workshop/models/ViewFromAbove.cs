/*
 * Finds the colour of the level surface just under or at a place. The constructor keeps only
 * triangles that face almost straight up and files each under the square cells of the XZ plane
 * that it may touch. ColourAt then searches the single cell of the place, so its cost depends on
 * what lies nearby and not on the whole level.
 */
using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Which flat surface one sees when one looks straight down.</summary>
internal sealed class ViewFromAbove
{
    private const float Cell = 4;
    /// <summary>
    /// The least Y of a normal at all three corners, a tilt of about 8 degrees.
    /// </summary>
    private const float Flat = 0.99f;

    /// <summary>What lies higher than the place is something else, and so is what lies far below.</summary>
    private const float Above = 0.05f;
    private const float Below = 0.3f;

    private readonly Dictionary<(int, int), List<Triangle>> cells = [];

    private readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C, uint Colour);

    public ViewFromAbove(params ReadOnlySpan<MeshDraft> drafts)
    {
        foreach (var draft in drafts)
        {
            for (var i = 0; i < draft.Triangles.Count; i += 3)
            {
                var (a, b, c) = (draft.Triangles[i], draft.Triangles[i + 1], draft.Triangles[i + 2]);
                if (draft.Normals[a].Y > Flat && draft.Normals[b].Y > Flat && draft.Normals[c].Y > Flat)
                {
                    Add(new Triangle(draft.Points[a], draft.Points[b], draft.Points[c], draft.Colours[a]));
                }
            }
        }
    }

    /// <summary>
    /// Takes the highest covering triangle between 0.3 below and 0.05 above, judged by the height
    /// of corner A alone. At height 1, surfaces at 0.8 and 1.02 give the colour of the second. Null
    /// if there is none.
    /// </summary>
    public uint? ColourAt(Vector3 place)
    {
        var (highest, colour) = (place.Y - Below, (uint?)null);
        foreach (var triangle in cells.GetValueOrDefault(CellOf(place)) ?? [])
        {
            if (triangle.A.Y > highest && triangle.A.Y < place.Y + Above && Covers(triangle, place))
            {
                (highest, colour) = (triangle.A.Y, triangle.Colour);
            }
        }

        return colour;
    }

    /// <summary>
    /// Floor, not a plain cast: -1 belongs to cell -1, while a cast would put it into cell 0.
    /// </summary>
    private static (int X, int Z) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell));

    private static bool Covers(in Triangle triangle, Vector3 place)
    {
        var (a, b, c) = (Side(triangle.A, triangle.B, place), Side(triangle.B, triangle.C, place), Side(triangle.C, triangle.A, place));
        // Either winding is accepted, and a place on an edge is covered.
        return (a >= 0 && b >= 0 && c >= 0) || (a <= 0 && b <= 0 && c <= 0);
    }

    private static float Side(Vector3 from, Vector3 to, Vector3 place) =>
        (to.X - from.X) * (place.Z - from.Z) - (to.Z - from.Z) * (place.X - from.X);

    private void Add(in Triangle triangle)
    {
        // Goes by the bounding rectangle, ends included: X from 3 to 9 fills cells 0 to 2. Some
        // may miss the triangle itself, so Covers decides.
        var from = CellOf(Vector3.Min(triangle.A, Vector3.Min(triangle.B, triangle.C)));
        var to = CellOf(Vector3.Max(triangle.A, Vector3.Max(triangle.B, triangle.C)));
        for (var x = from.X; x <= to.X; x++)
        {
            for (var z = from.Z; z <= to.Z; z++)
            {
                if (!cells.TryGetValue((x, z), out var cell))
                {
                    cells.Add((x, z), cell = []);
                }

                cell.Add(triangle);
            }
        }
    }
}
