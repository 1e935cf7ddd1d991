using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Turns a part into its surface and chooses what the file leaves open: bevels, and how fine circles are.</summary>
/// <param name="Cell">The longest flat stretch.</param>
/// <param name="IsRough">For shadows and the distance: without small bevels, and with coarser circles.</param>
internal readonly record struct PartShaper(float Cell, bool IsRough)
{
    /// <summary>What is lower than that on the ground is paint.</summary>
    public const float PaintHeight = 0.06f;

    private const float ThinPart = 0.08f;
    private const float SmallBevel = 0.12f;
    private const float BevelShare = 0.2f;

    public Surface Build(Part part)
    {
        var surface = part.Shape switch
        {
            ShapeKind.Box => BoxShape.Build(part.Size, BevelOf(part), Cell, IsRough),
            ShapeKind.Ball => BallShape.Build(part.Size, Around(part, MathF.Max(part.Size.X, part.Size.Y), BallSteps)),
            ShapeKind.Cylinder => BuildCylinder(part),
            ShapeKind.Capsule => BuildCapsule(part),
            ShapeKind.Ramp => BuildRamp(part),
            ShapeKind.Lathe => BuildLathe(part),
            ShapeKind.Tube => TubeShape.Build(part.Path!, part.Radius, IsRough ? 4 : part.Around ?? TubeSteps(part.Radius), part.Closed),
            _ => BuildOutline(part, part.Outline!, part.Axis, part.Thickness, BevelOf(part)),
        };

        // A cylinder has its taper in its profile.
        return part.Shape is ShapeKind.Cylinder || (part.Top == Vector2.One && part.Lean == 0)
            ? surface
            : Taper(surface, HeightOf(part), part.Top, part.Lean);
    }

    /// <summary>The extent along y before the part is turned.</summary>
    public static float HeightOf(Part part) => part.Shape switch
    {
        ShapeKind.Outline when part.Axis == 'y' => part.Thickness,
        ShapeKind.Outline or ShapeKind.Lathe => part.Outline!.Max(point => point.Y) - part.Outline!.Min(point => point.Y),
        ShapeKind.Tube => part.Path!.Max(point => point.Y) - part.Path!.Min(point => point.Y) + 2 * part.Radius,
        _ => part.Size.Y,
    };

    private static int BallSteps(float width) => width switch { < 0.2f => 7, < 0.4f => 9, < 0.7f => 13, < 1.2f => 14, _ => 16 };

    private static int TubeSteps(float radius) => radius < 0.04f ? 6 : 8;

    private static int CircleSteps(float width) => width switch
    {
        < 0.12f => 6,
        < 0.3f => 9,
        < 0.7f => 13,
        < 1.35f => 16,
        < 4 => 20,
        _ => 32,
    };

    /// <summary>Narrows the part towards its top and leans it forwards.</summary>
    private static Surface Taper(Surface surface, float height, Vector2 top, float lean) => surface.Change((point, normal) =>
    {
        var up = point.Y / height + 0.5f;
        var (wide, deep) = (1 + (top.X - 1) * up, 1 + (top.Y - 1) * up);
        var (wideSlope, deepSlope) = ((top.X - 1) / height * point.X, ((top.Y - 1) * point.Z + lean) / height);
        var (x, z) = (normal.X / wide, normal.Z / deep);
        var moved = new Vector3(point.X * wide, point.Y, point.Z * deep + lean * up);
        return (moved, new Vector3(x, normal.Y - wideSlope * x - deepSlope * z, z));
    });

    private int Around(Part part, float width, Func<float, int> choose)
    {
        var steps = part.Around ?? choose(width);
        return IsRough ? Math.Max(5, steps * 6 / 10) : steps;
    }

    private float BevelOf(Part part)
    {
        var thinnest = part.Shape is ShapeKind.Outline ? part.Thickness : MathF.Min(part.Size.X, MathF.Min(part.Size.Y, part.Size.Z));
        var bevel = part.Round ?? (thinnest < ThinPart ? 0 : thinnest * BevelShare);
        return IsRough && bevel < SmallBevel ? 0 : bevel;
    }

    private Surface BuildCylinder(Part part)
    {
        var (radius, half) = (part.Size.X / 2, part.Size.Y / 2);
        List<Vector2> profile = [new(0, -half), new(radius, -half), new(radius * part.Top.X, half)];
        if (part.Top.X > 0.001f)
        {
            profile.Add(new Vector2(0, half));
        }

        var depth = new Vector3(1, 1, part.Size.Z / part.Size.X);
        return LatheShape.Build(profile, BevelOf(part), Around(part, MathF.Max(part.Size.X, part.Size.Z), CircleSteps), Cell)
            .Change((point, normal) => (point * depth, normal / depth));
    }

    /// <summary>Its height includes the round ends.</summary>
    private Surface BuildCapsule(Part part)
    {
        var (radius, half) = (part.Size.X / 2, part.Size.Y / 2);
        Vector2[] profile = [new(0, -half), new(radius, -half), new(radius, half), new(0, half)];
        return LatheShape.Build(profile, radius * 0.999f, Around(part, part.Size.X, CircleSteps), Cell);
    }

    private Surface BuildRamp(Part part)
    {
        var (high, deep) = (part.Size.Y / 2, part.Size.Z / 2);
        return BuildOutline(part, [new(-deep, -high), new(deep, -high), new(deep, high)], 'x', part.Size.X, IsRough ? 0 : 0.04f);
    }

    private Surface BuildLathe(Part part)
    {
        var round = IsRough && part.Round < ThinPart ? 0 : part.Round ?? 0;
        return LatheShape.Build(part.Outline!, round, Around(part, 2 * part.Outline!.Max(point => point.X), CircleSteps), Cell);
    }

    private Surface BuildOutline(Part part, Vector2[] outline, char axis, float thickness, float bevel)
    {
        var surface = OutlineShape.Build(outline, thickness, bevel, part.Corner, Cell, part.Band);
        return axis switch
        {
            'x' => surface.Change((point, normal) => (new(point.Z, point.Y, point.X), new(normal.Z, normal.Y, normal.X))).Finish(),
            'y' => surface.Change((point, normal) => (new(point.X, point.Z, point.Y), new(normal.X, normal.Z, normal.Y))).Finish(),
            _ => surface,
        };
    }
}
