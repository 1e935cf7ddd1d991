/*
 * Turns convex solids into a navigation mesh in stages: columns, floors, outlines of flat regions,
 * triangles, then links between triangles. Links are found on the whole mesh, so triangles and
 * vertices are renumbered only at the end, when whatever the starts can't reach and return from is
 * cut away. Nothing is kept between calls.
 */
using System.Numerics;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

/// <summary>Makes the mesh of where vehicles can drive out of everything solid.</summary>
internal static class NavigationBuilder
{
    /// <param name="solids">The level. What vehicles push away doesn't belong to it.</param>
    /// <param name="starts">
    /// The mesh holds only what can be reached from there and left again: no tops of props, and no roofs.
    /// </param>
    public static NavigationMesh Build(IEnumerable<ConvexShape> solids, IReadOnlyList<Vector3> starts)
    {
        var columns = new SolidColumns([.. solids.Select(solid => WithoutCurves(solid).Triangles.ToArray())]);
        var mesh = Fill(new Outlines(new FloorField(columns)));
        var links = new LinkFinder(columns, mesh).Find();
        return KeepReachable(new NavigationMesh([.. mesh.Vertices], [.. mesh.Corners], [.. mesh.Areas], links), starts);
    }

    /// <summary>A ball counts as the box around it.</summary>
    private static ConvexShape WithoutCurves(ConvexShape solid) =>
        solid.Radius > 0 ? ConvexShape.Box(new Vector3(solid.Radius * 2), solid.Points[0]) : solid;

    private static NavigationMesh Fill(Outlines outlines)
    {
        var vertices = new List<Vector3>();
        var corners = new List<int>();
        var known = new Dictionary<Corner, List<int>>();
        // A region that lost all its floors to pinch removal has no loops, so there is nothing to
        // fill.
        foreach (var region in outlines.Regions.Where(region => region.Loops.Count > 0))
        {
            var loops = region.Loops.ConvertAll(loop => loop.SelectMany(piece => piece.Corners).ToList());
            // In the order of the flattened loops, because the triangulation answers with
            // positions in that order.
            var ids = loops.SelectMany(loop => loop).Select(corner => VertexAt(corner, region)).ToArray();
            corners.AddRange(Delaunay.Fill(loops).Select(corner => ids[corner]));
        }

        return new NavigationMesh([.. vertices], [.. corners], new Area[corners.Count / 3], []);

        int VertexAt(Corner corner, Region region)
        {
            var at = outlines.PlaceOf(corner);
            var place = new Vector3(at.X, region.HeightAt(at), at.Y);
            if (!known.TryGetValue(corner, out var here))
            {
                known[corner] = here = [];
            }

            // Floors can lie above each other at one corner, so height decides: 2.0 and 2.3 share
            // a vertex, which keeps the height of the region that came first, while a bridge at
            // 5.0 gets its own.
            var vertex = here.FindIndex(vertex => MathF.Abs(vertices[vertex].Y - place.Y) < 1);
            if (vertex >= 0)
            {
                return here[vertex];
            }

            here.Add(vertices.Count);
            vertices.Add(place);
            return vertices.Count - 1;
        }
    }

    private static NavigationMesh KeepReachable(NavigationMesh mesh, IReadOnlyList<Vector3> starts)
    {
        var links = mesh.Links.ToArray();
        // Leaps don't count as a way here, though those between two kept triangles stay in the
        // mesh.
        var there = Flood(mesh, starts, links.Where(link => link.Area != Area.Leap).ToLookup(link => link.From, link => link.To));
        // With the links turned round, this finds what leads back to a start. A pit with nothing
        // but a drop into it is in the first flood but not in this one, so it goes.
        var back = Flood(mesh, starts, links.Where(link => link.Area != Area.Leap).ToLookup(link => link.To, link => link.From));
        var triangles = Enumerable.Range(0, mesh.TriangleCount).Where(triangle => there[triangle] && back[triangle]).ToArray();
        var numbers = triangles.Index().ToDictionary(pair => pair.Item, pair => pair.Index);
        var corners = triangles.SelectMany(triangle => mesh.Corners.Slice(triangle * 3, 3).ToArray()).ToArray();
        // Sorted for the binary search below, which turns old vertex numbers into new ones: with
        // 2, 5 and 9 in use, 5 becomes 1.
        var used = corners.Distinct().Order().ToArray();
        return new NavigationMesh(
            [.. used.Select(vertex => mesh.Vertices[vertex])],
            [.. corners.Select(vertex => Array.BinarySearch(used, vertex))],
            [.. triangles.Select(triangle => mesh.Areas[triangle])],
            links.Where(link => numbers.ContainsKey(link.From) && numbers.ContainsKey(link.To))
                .Select(link => link with { From = numbers[link.From], To = numbers[link.To] }));
    }

    private static bool[] Flood(NavigationMesh mesh, IReadOnlyList<Vector3> starts, ILookup<int, int> links)
    {
        var flooded = new bool[mesh.TriangleCount];
        var open = new Stack<int>();
        foreach (var start in starts)
        {
            // A start that finds no place is skipped; if none finds one, nothing is flooded and
            // the final mesh is empty.
            if (mesh.TryPlace(start, 3, AreaMask.All, out var place))
            {
                open.Push(place.Triangle);
            }
        }

        while (open.TryPop(out var triangle))
        {
            // Several neighbours can push a triangle before its turn, and without this check two
            // neighbours would push each other forever.
            if (flooded[triangle])
            {
                continue;
            }

            flooded[triangle] = true;
            foreach (var next in (ReadOnlySpan<int>)[.. mesh.Neighbours.Slice(triangle * 3, 3), .. links[triangle]])
            {
                if (next >= 0)
                {
                    open.Push(next);
                }
            }
        }

        return flooded;
    }
}
