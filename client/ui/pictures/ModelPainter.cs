using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>Something that a picture is taken of.</summary>
internal readonly record struct PicturePart(MeshData Mesh, Matrix4x4 Place, PaintColours Colours);

/// <summary>
/// Paints models without a graphics card, in the light in which the game shows them: for small pictures that are made once. What lies
/// around the model stays clear.
/// </summary>
internal sealed class ModelPainter(int width, int height)
{
    /// <summary>Samples to a pixel, in each direction.</summary>
    private const int Fineness = 3;

    /// <summary>The eye is so far away, in metres, and so high.</summary>
    private const float Distance = 12;
    private const float Height = 3.6f;
    private const float Turn = -32;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.36f, 0.60f, 0.71f));
    private static readonly Vector3 SunLight = new(3.5f, 2.65f, 1.7f);
    private static readonly Vector3 ToEye = Vector3.Normalize(new Vector3(0, Height, Distance));

    private readonly int columns = width * Fineness;
    private readonly int rows = height * Fineness;
    private readonly float[] depths = new float[width * height * Fineness * Fineness];
    private readonly Vector3[] colours = new Vector3[width * height * Fineness * Fineness];
    private readonly Surroundings look = new();

    /// <summary>Red, green, blue and alpha of each pixel, the upper row first.</summary>
    public byte[] Paint(IReadOnlyList<PicturePart> parts)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.AboutAxis(Vector3.UnitY, Turn));
        Array.Fill(depths, float.PositiveInfinity);
        var (least, most) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        var placed = new List<(PicturePart Part, Vector3[] Points, Vector2[] Seen)>();
        foreach (var part in parts)
        {
            var place = part.Place * turn;
            var points = Array.ConvertAll(part.Mesh.Vertices, vertex => Vector3.Transform(vertex.Position, place));
            var seen = Array.ConvertAll(points, Project);
            foreach (var point in seen)
            {
                (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
            }

            placed.Add((part with { Place = place }, points, seen));
        }

        var size = Vector2.Max(most - least, new Vector2(1e-3f));
        var scale = MathF.Min((columns - (2 * Fineness)) / size.X, (rows - (2 * Fineness)) / size.Y);
        var shift = (new Vector2(columns, rows) / 2) - ((least + most) / 2 * scale);
        foreach (var (part, points, seen) in placed)
        {
            for (var i = 0; i < seen.Length; i++)
            {
                seen[i] = (seen[i] * scale) + shift;
            }

            Paint(part, points, seen);
        }

        return Develop();
    }

    /// <summary>Across the picture, and down.</summary>
    private static Vector2 Project(Vector3 point)
    {
        var right = -Vector3.UnitX;
        var down = Vector3.Cross(Vector3.UnitX, ToEye);
        var ahead = Depth(point);
        return new Vector2(Vector3.Dot(point, right), Vector3.Dot(point, down)) / ahead;
    }

    private static float Depth(Vector3 point) => Distance - Vector3.Dot(point, ToEye);

    private void Paint(in PicturePart part, Vector3[] points, Vector2[] seen)
    {
        var mesh = part.Mesh;
        var normals = Array.ConvertAll(mesh.Vertices, Unpack);
        for (var i = 0; i < normals.Length; i++)
        {
            normals[i] = Vector3.Normalize(Vector3.TransformNormal(normals[i], part.Place));
        }

        foreach (var chunk in mesh.Chunks)
        {
            for (var i = chunk.Fine.First; i < chunk.Fine.First + chunk.Fine.Count; i += 3)
            {
                var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
                var outwards = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
                if (Vector3.Dot(outwards, (ToEye * Distance) - points[a]) > 0)
                {
                    Fill(mesh.Vertices[a], mesh.Vertices[b], mesh.Vertices[c], (a, b, c), points, seen, normals, part.Colours);
                }
            }
        }
    }

    private void Fill(
        in MeshVertex first,
        in MeshVertex second,
        in MeshVertex third,
        (int A, int B, int C) corner,
        Vector3[] points,
        Vector2[] seen,
        Vector3[] normals,
        in PaintColours paint)
    {
        var (a, b, c) = (seen[corner.A], seen[corner.B], seen[corner.C]);
        var area = Cross(b - a, c - a);
        if (area == 0)
        {
            return;
        }

        var colour = ColourOf(third, paint);
        var open = new Vector3(first.Colour >> 24, second.Colour >> 24, third.Colour >> 24) / 255;
        var depth = new Vector3(Depth(points[corner.A]), Depth(points[corner.B]), Depth(points[corner.C]));
        var least = Vector2.Max(Vector2.Min(a, Vector2.Min(b, c)), Vector2.Zero);
        var most = Vector2.Min(Vector2.Max(a, Vector2.Max(b, c)), new Vector2(columns - 1, rows - 1));
        for (var y = (int)least.Y; y <= most.Y; y++)
        {
            for (var x = (int)least.X; x <= most.X; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f);
                var share = new Vector3(Cross(b - at, c - at), Cross(c - at, a - at), Cross(a - at, b - at)) / area;
                var index = (y * columns) + x;
                if (share.X < 0 || share.Y < 0 || share.Z < 0 || Vector3.Dot(share, depth) is var far && far >= depths[index])
                {
                    continue;
                }

                depths[index] = Vector3.Dot(share, depth);
                var normal = Vector3.Normalize((normals[corner.A] * share.X) + (normals[corner.B] * share.Y) + (normals[corner.C] * share.Z));
                colours[index] = Light(colour, normal, Vector3.Dot(share, open), third.Surface);
            }
        }
    }

    /// <summary>The same sum as in the game's shader for painted things.</summary>
    private Vector3 Light(Vector3 paint, Vector3 normal, float open, uint surface)
    {
        var (gloss, metal, glow) = ((surface & 255) / 255f, (surface >> 8 & 255) / 255f, (surface >> 16 & 255) / 255f * 8);
        var shade = new Vector3(open) / (Vector3.One - (paint * ((1 - open) * 0.8f)));
        var around = Vector3.Lerp(look.GroundLight, look.SkyLight, (normal.Y * 0.5f) + 0.5f) * shade;
        var face = Scalar.Saturate((Vector3.Dot(normal, ToSun) * 1.08f) - 0.04f);
        var sun = SunLight * face * MathF.Min(1, 0.35f + open);
        var colour = paint * (1 - (metal * 0.75f)) * (around + sun);

        var facing = Scalar.Saturate(Vector3.Dot(normal, ToEye));
        var rim = MathF.Pow(1 - facing, 4);
        var up = (2 * Vector3.Dot(normal, ToEye) * normal.Y) - ToEye.Y;
        var sky = Vector3.Lerp(look.Depth, Vector3.Lerp(look.Horizon, look.Zenith, Scalar.Saturate(up * 1.4f)), Scalar.Saturate((up * 5) + 0.5f));
        colour += sky * (0.35f + (0.65f * open)) * Vector3.Lerp(new Vector3((0.06f + (0.55f * rim)) * gloss * gloss), paint * 1.1f, metal);
        var glint = MathF.Max(Vector3.Dot(normal, Vector3.Normalize(ToEye + ToSun)), 0);
        colour += SunLight * (gloss * gloss * ((MathF.Pow(glint, 900) * 2.4f) + (MathF.Pow(glint, 112) * 0.16f)));
        return colour + (look.SkyLight * (rim * 0.35f * open * ((normal.Y * 0.4f) + 0.6f))) + (paint * glow);
    }

    private byte[] Develop()
    {
        var pixels = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var (sum, count) = (Vector3.Zero, 0);
                for (var i = 0; i < Fineness * Fineness; i++)
                {
                    var index = (((y * Fineness) + (i / Fineness)) * columns) + (x * Fineness) + (i % Fineness);
                    if (depths[index] < float.PositiveInfinity)
                    {
                        sum += Expose(colours[index]);
                        count++;
                    }
                }

                var colour = count == 0 ? default : sum / count * 255;
                var pixel = pixels.AsSpan(((y * width) + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2]) = ((byte)colour.X, (byte)colour.Y, (byte)colour.Z);
                pixel[3] = (byte)(255 * count / (Fineness * Fineness));
            }
        }

        return pixels;
    }

    private Vector3 Expose(Vector3 light)
    {
        light *= look.Exposure;
        var shown = light * (Vector3.One + (light * 0.12f)) / (Vector3.One + (light * 0.92f)) * 1.18f;
        shown = Vector3.SquareRoot(Vector3.Clamp(shown, Vector3.Zero, Vector3.One));
        shown = Vector3.Lerp(new Vector3(Vector3.Dot(shown, new Vector3(0.3f, 0.59f, 0.11f))), shown, look.Saturation);
        shown = Vector3.Lerp(shown, shown * shown * (new Vector3(3) - (2 * shown)), look.Contrast);
        return Vector3.Clamp(shown, Vector3.Zero, Vector3.One);
    }

    private static Vector3 ColourOf(in MeshVertex vertex, in PaintColours paint) => vertex.Role switch
    {
        PaintRole.Body => paint.Body,
        PaintRole.Accent => paint.Accent,
        PaintRole.Team => paint.Team,
        _ => ToLinear(new Vector3(vertex.Colour & 255, vertex.Colour >> 8 & 255, vertex.Colour >> 16 & 255) / 255),
    };

    private static Vector3 ToLinear(Vector3 c) => c * ((c * ((c * 0.305306f) + new Vector3(0.682171f))) + new Vector3(0.012523f));

    private static Vector3 Unpack(MeshVertex vertex) =>
        new((sbyte)vertex.Normal, (sbyte)(vertex.Normal >> 8), (sbyte)(vertex.Normal >> 16));

    private static float Cross(Vector2 one, Vector2 other) => (one.X * other.Y) - (one.Y * other.X);
}
