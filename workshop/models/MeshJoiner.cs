using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>Lays a fine and a rough draft of one thing into one mesh, chunk by chunk.</summary>
internal static class MeshJoiner
{
    private const float Flat = 0.99f;

    /// <param name="square">The width of a chunk on the ground; without it, all is one chunk.</param>
    public static MeshData Join(MeshDraft fine, MeshDraft? rough = null, float square = float.PositiveInfinity)
    {
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        var known = new Dictionary<MeshVertex, int>();
        var fineChunks = Add(fine);
        var roughChunks = rough is null ? fineChunks : Add(rough);
        var chunks = fineChunks.Keys.Union(roughChunks.Keys).Order()
            .Select(key => Describe(fineChunks.GetValueOrDefault(key), roughChunks.GetValueOrDefault(key)));
        return new MeshData([.. vertices], [.. indices], [.. chunks]);

        Dictionary<(int, int), IndexRange> Add(MeshDraft draft)
        {
            var ranges = new Dictionary<(int, int), IndexRange>();
            foreach (var chunk in Enumerable.Range(0, draft.Triangles.Count / 3).GroupBy(triangle => SquareOf(draft, triangle, square)))
            {
                var start = indices.Count;
                foreach (var triangle in chunk.OrderByDescending(triangle => GroundHeight(draft, triangle)))
                {
                    indices.AddRange(Vertex(3 * triangle), Vertex(3 * triangle + 1), Vertex(3 * triangle + 2));
                }

                ranges.Add(chunk.Key, new IndexRange(start, indices.Count - start));
            }

            return ranges;

            // Versions share what looks the same in all of them.
            int Vertex(int corner)
            {
                var point = draft.Triangles[corner];
                var normal = Packing.Signed(draft.Normals[point]);
                var (way, width) = draft.Lines[point];
                var line = Packing.Signed(new Vector3(way, width / MeshVertex.WidestLine));
                var vertex = new MeshVertex(
                    draft.Points[point], normal, draft.Colours[point], draft.Surfaces[point], line, draft.Surroundings[point]);
                if (!known.TryGetValue(vertex, out var index))
                {
                    known.Add(vertex, index = vertices.Count);
                    vertices.Add(vertex);
                }

                return index;
            }
        }

        MeshChunk Describe(IndexRange fineRange, IndexRange roughRange)
        {
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var range in (ReadOnlySpan<IndexRange>)[fineRange, roughRange])
            {
                for (var i = range.First; i < range.First + range.Count; i++)
                {
                    min = Vector3.Min(min, vertices[indices[i]].Position);
                    max = Vector3.Max(max, vertices[indices[i]].Position);
                }
            }

            return new MeshChunk((min + max) / 2, Vector3.Distance(min, max) / 2, fineRange, roughRange);
        }
    }

    /// <summary>
    /// What one drives on comes last, and of that the lower the later: what is hidden from above is then never shaded.
    /// </summary>
    private static float GroundHeight(MeshDraft draft, int triangle)
    {
        var (a, b, c) = (draft.Triangles[3 * triangle], draft.Triangles[3 * triangle + 1], draft.Triangles[3 * triangle + 2]);
        var isFlat = draft.Normals[a].Y + draft.Normals[b].Y + draft.Normals[c].Y > 3 * Flat;
        return isFlat ? draft.Points[a].Y : float.PositiveInfinity;
    }

    private static (int X, int Z) SquareOf(MeshDraft draft, int triangle, float square)
    {
        if (float.IsInfinity(square))
        {
            return default;
        }

        var (a, b, c) = (draft.Triangles[3 * triangle], draft.Triangles[3 * triangle + 1], draft.Triangles[3 * triangle + 2]);
        var middle = draft.Homes[triangle] ?? (draft.Points[a] + draft.Points[b] + draft.Points[c]) / 3;
        return ((int)MathF.Floor(middle.X / square), (int)MathF.Floor(middle.Z / square));
    }
}
