/*
 * Turns parts into convex collision shapes, one for each place that PartPlaces gives a part. Balls
 * become spheres; for the other kinds CornersOf lists corners around the part's own middle, and Of
 * moves them into the level and drops duplicates. The shapes come lazily, so the parts are walked
 * anew each time the result is enumerated.
 */
using System.Numerics;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

/// <summary>What others bump into: simple shapes without bevels in the place of the parts that say so.</summary>
internal static class SolidShapes
{
    /// <summary>A body tells nothing of more corners, but pays for each.</summary>
    private const int AroundCylinder = 8;

    public static IEnumerable<ConvexShape> Of(IEnumerable<Part> parts, Matrix4x4 place)
    {
        foreach (var part in parts)
        {
            foreach (var own in PartPlaces.Of(part))
            {
                // The part's own place applies before the common one. A sphere takes only the
                // translation, so a scale in either matrix would leave its radius as it is.
                yield return part.Shape is ShapeKind.Ball
                    ? ConvexShape.Sphere((own * place).Translation, part.Size.X / 2)
                    : new ConvexShape([.. CornersOf(part).Select(corner => Vector3.Transform(corner, own * place)).Distinct()]);
            }
        }
    }

    private static IEnumerable<Vector3> CornersOf(Part part)
    {
        switch (part.Shape)
        {
            // Six corners: four at the bottom and two at the top on the +Z side, so the slope
            // rises towards +Z.
            case ShapeKind.Ramp:
                var end = part.Size / 2;
                return BothSides(new(end.X, -end.Y, -end.Z)).Concat(BothSides(new(end.X, -end.Y, end.Z))).Concat(BothSides(end));
            case ShapeKind.Cylinder:
                // Top.X narrows the upper ring in both directions. At 0 its eight corners fall
                // together, and Distinct in Of leaves one tip.
                return Ring(part.Size.X / 2, part.Size.Z / 2, -part.Size.Y / 2)
                    .Concat(Ring(part.Top.X * part.Size.X / 2, part.Top.X * part.Size.Z / 2, part.Size.Y / 2));
            case ShapeKind.Lathe:
                return RingsOf(part.Outline!).SelectMany(ring => Ring(ring.X, ring.X, ring.Y));
            case ShapeKind.Outline:
                var depth = part.Thickness / 2;
                return part.Outline!.SelectMany(point => (Vector3[])[Place(part.Axis, point, -depth), Place(part.Axis, point, depth)]);
            default:
                var half = part.Size / 2;
                return Enumerable.Range(0, 8).Select(corner =>
                {
                    var up = (corner & 2) > 0;
                    var side = new Vector3((corner & 1) > 0 ? half.X : -half.X, up ? half.Y : -half.Y, (corner & 4) > 0 ? half.Z : -half.Z);
                    // Only the upper four corners are scaled by Top and then shifted along Z by
                    // Lean; the foot keeps its full size.
                    return up ? new Vector3(side.X * part.Top.X, side.Y, side.Z * part.Top.Y + part.Lean) : side;
                });
        }
    }

    private static IEnumerable<Vector3> BothSides(Vector3 corner) => [corner, corner with { X = -corner.X }];

    /// <summary>The lowest, the widest and the highest ring of a lathe, so that a skittle has a narrow foot.</summary>
    private static IEnumerable<Vector2> RingsOf(Vector2[] outline)
    {
        var (low, high) = (outline.Min(point => point.Y), outline.Max(point => point.Y));
        return new[] { WidestAt(low), WidestAt(high), outline.MaxBy(point => point.X) }.Distinct();

        // Exact comparison finds a point here, because the height was taken from this same
        // outline.
        Vector2 WidestAt(float height) => outline.Where(point => point.Y == height).MaxBy(point => point.X);
    }

    private static IEnumerable<Vector3> Ring(float radiusX, float radiusZ, float height) =>
        Enumerable.Range(0, AroundCylinder).Select(i =>
        {
            // Faces, not corners, look along the axes: so the shape is as wide as it looks.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / AroundCylinder);
            // With eight corners this is about 1.082. The first corner stands at 22.5 degrees,
            // where cos is 0.924, so its X comes out as radiusX again.
            var grown = 1 / MathF.Cos(MathF.PI / AroundCylinder);
            return new Vector3(radiusX * cos * grown, height, radiusZ * sin * grown);
        });

    private static Vector3 Place(char axis, Vector2 point, float depth) => axis switch
    {
        'x' => new Vector3(depth, point.Y, point.X),
        'y' => new Vector3(point.X, depth, point.Y),
        _ => new Vector3(point.X, point.Y, depth),
    };
}
