using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

internal enum ShapeKind
{
    Box,
    Ball,
    Cylinder,
    Capsule,

    /// <summary>A wedge that rises towards +z.</summary>
    Ramp,

    /// <summary>A profile turned around the y axis.</summary>
    Lathe,

    /// <summary>A round bar along a path.</summary>
    Tube,

    /// <summary>A flat outline made thick.</summary>
    Outline,
}

/// <summary>One shape of a model or a level as its file describes it: metres and degrees.</summary>
internal sealed class Part
{
    /// <summary>The paint of what is there to be hit, not seen.</summary>
    public const string Unseen = "none";

    /// <summary>Where the part is described.</summary>
    internal JsonValue? Json { get; set; }

    public ShapeKind Shape { get; set; }

    /// <summary>A name from the paints, or #RRGGBB.</summary>
    public string Paint { get; set; } = Unseen;

    public Vector3 Size { get; set; } = Vector3.One;

    public Vector3 At { get; set; }

    /// <summary>Degrees about x, y and z, applied z, x, y.</summary>
    public Vector3 Turn { get; set; }

    /// <summary>The axes along which the part is also on the other side, such as "x" or "xz".</summary>
    public string Mirror { get; set; } = "";

    /// <summary>The width of the bevels, if the shape's own choice is not right.</summary>
    public float? Round { get; set; }

    /// <summary>How wide and deep the upper end is, compared with the lower.</summary>
    public Vector2 Top { get; set; } = Vector2.One;

    /// <summary>How far the upper end leans forward.</summary>
    public float Lean { get; set; }

    /// <summary>Of a lathe: [radius, height] from below. Else the shape seen along the axis.</summary>
    public Vector2[]? Outline { get; set; }

    /// <summary>Where an outline is seen from: x gives [z, y], y gives [x, z], z gives [x, y].</summary>
    public char Axis { get; set; } = 'z';

    public float Thickness { get; set; } = 0.1f;

    /// <summary>The radius of an outline's corners.</summary>
    public float Corner { get; set; }

    /// <summary>Of a painted outline: only a line of that width along its edge.</summary>
    public float? Band { get; set; }

    public Vector3[]? Path { get; set; }

    public float Radius { get; set; } = 0.05f;

    public bool Closed { get; set; }

    /// <summary>How many straight pieces a circle has, if the shape's own choice is not right.</summary>
    public int? Around { get; set; }

    /// <summary>Others bump into it.</summary>
    public bool Solid { get; set; }

    /// <summary>In a level with twins: there is only this one.</summary>
    public bool Single { get; set; }

    /// <summary>What is wrong with the part, or nothing.</summary>
    public string? FindMistake()
    {
        if (Shape is ShapeKind.Lathe && (Outline is not { Length: > 1 } || Outline.Any(point => point.X < 0)))
        {
            return "A lathe needs an 'outline' of two or more points [radius, height], no radius below 0.";
        }

        if (Shape is ShapeKind.Outline && Outline is not { Length: > 2 })
        {
            return "An outline needs three or more points.";
        }

        if (Solid && Shape is ShapeKind.Outline && Outline!.Length > ConvexShape.MostCornersOfFace)
        {
            return $"A solid outline has {ConvexShape.MostCornersOfFace} points at most.";
        }

        var closing = Shape is ShapeKind.Outline ? 1 : 0;
        if (Outline is not null && Outline.Zip(Outline.Skip(1).Concat(Outline.Take(closing))).Any(two => two.First == two.Second))
        {
            return "Two points of the 'outline' that follow each other are the same.";
        }

        if (Shape is ShapeKind.Tube && Path is not { Length: > 1 })
        {
            return "A tube needs a 'path' of two or more points.";
        }

        if (Axis is not ('x' or 'y' or 'z') || Mirror.Any(axis => axis is not ('x' or 'y' or 'z')))
        {
            return "'axis' is x, y or z; 'mirror' one or more of them.";
        }

        if (Solid && Shape is ShapeKind.Tube or ShapeKind.Capsule)
        {
            return $"A {Shape} can't be solid: put an unseen box, cylinder or ball there.";
        }

        if (Shape is not ShapeKind.Cylinder && (Top.X <= 0 || Top.Y <= 0))
        {
            return "Only a cylinder may end in a point: 'top' must be above 0.";
        }

        return Size.X > 0 && Size.Y > 0 && Size.Z > 0 && Thickness > 0 && Radius > 0 ? null : "Every size must be above 0.";
    }
}
