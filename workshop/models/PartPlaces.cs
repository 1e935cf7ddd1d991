using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Where a part stands in its model.</summary>
internal static class PartPlaces
{
    /// <summary>One place, and twice as many with each mirror.</summary>
    public static IEnumerable<Matrix4x4> Of(Part part)
    {
        List<Matrix4x4> places = [Turn(part.Turn) * Matrix4x4.CreateTranslation(part.At)];
        foreach (var axis in part.Mirror)
        {
            var flip = Matrix4x4.CreateScale(axis == 'x' ? -1 : 1, axis == 'y' ? -1 : 1, axis == 'z' ? -1 : 1);
            places.AddRange(places.ConvertAll(place => place * flip));
        }

        return places;
    }

    /// <summary>A place in a level, turned to the right.</summary>
    public static Matrix4x4 Upright(Vector3 at, float degrees) => Turn(new Vector3(0, degrees, 0)) * Matrix4x4.CreateTranslation(at);

    /// <summary>Degrees about x, y and z, applied z, x, y; a positive y turns forward (+z) to the right (+x).</summary>
    public static Matrix4x4 Turn(Vector3 degrees)
    {
        var radians = degrees * (MathF.PI / 180);
        return Matrix4x4.CreateRotationZ(radians.Z) * Matrix4x4.CreateRotationX(radians.X) * Matrix4x4.CreateRotationY(radians.Y);
    }
}
