/*
 * Builds an ellipsoid from rings of points, stacked from the bottom pole to the top and joined
 * into triangles.
 */
using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A ball, stretched to its size.</summary>
internal static class BallShape
{
    public static Surface Build(Vector3 size, int around)
    {
        var surface = new Surface();
        var rings = Math.Max(4, around * 5 / 8);
        for (var ring = 0; ring <= rings; ring++)
        {
            var (radius, height) = MathF.SinCos(MathF.PI * ring / rings);
            // The last point lies where the first does, which closes the ring.
            for (var i = 0; i <= around; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / around);
                var outwards = new Vector3(radius * cos, -height, radius * sin);
                // Dividing by the size keeps normals upright on the stretched surface, where
                // multiplying would tilt them.
                surface.Add(outwards * size / 2, Vector3.Normalize(outwards / size));
            }
        }

        surface.JoinRows(0, rings + 1, around + 1);
        return surface.Finish();
    }
}
