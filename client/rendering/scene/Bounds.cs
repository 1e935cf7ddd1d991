using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Minimum, Vector3 Maximum)
{
    /// <summary>Holds nothing; joined with another it gives that one.</summary>
    public static readonly Bounds Nothing = new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public Vector3 Size => Vector3.Max(Vector3.Zero, Maximum - Minimum);

    public Vector3 Centre => (Minimum + Maximum) / 2;

    public float Radius => Size.Length() / 2;

    public Bounds With(Bounds other) => new(Vector3.Min(Minimum, other.Minimum), Vector3.Max(Maximum, other.Maximum));

    /// <summary>The box along the axes around this one in another place.</summary>
    public Bounds In(in Matrix4x4 place)
    {
        var centre = Vector3.Transform(Centre, place);
        var half = Size / 2;
        var reach = (Vector3.Abs(new Vector3(place.M11, place.M12, place.M13)) * half.X)
            + (Vector3.Abs(new Vector3(place.M21, place.M22, place.M23)) * half.Y)
            + (Vector3.Abs(new Vector3(place.M31, place.M32, place.M33)) * half.Z);
        return new Bounds(centre - reach, centre + reach);
    }
}
