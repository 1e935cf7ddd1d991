using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Where the slices of a directional light lie, in the map and in the world.</summary>
internal static class ShadowUtility
{
    /// <summary>What stands farther up towards the light than this throws no shadow into a slice.</summary>
    private const float CasterReach = 60;

    /// <summary>The sizes that a slice can have.</summary>
    private const float RadiusSteps = 6;

    /// <summary>How far each cascade reaches, as a part of the shadow distance.</summary>
    private static readonly float[][] Splits = [[], [1], [0.36f, 1], [], [0.14f, 0.32f, 0.6f, 1]];

    /// <summary>The largest square that fits so often into the map.</summary>
    public static int LargestTile(int width, int height, int count)
    {
        var tile = Math.Min(width, height);
        while (tile > 1 && width / tile * (height / tile) < count)
        {
            tile /= 2;
        }

        return tile;
    }

    /// <summary>Fits a slice around its stretch of the view. It moves by whole texels, or edges of shadows would crawl.</summary>
    public static bool TryExtract(FrameData frame, int cascade, int count, int width, int height, int tile, out ShadowSlice slice)
    {
        slice = default;
        var light = frame.Lights.ToMainLight;
        var distance = Math.Min(frame.Culling.ShadowDistance, frame.Camera.Far);
        if (tile < 1 || distance <= frame.Camera.Near || light.LengthSquared() < 0.5f)
        {
            return false;
        }

        var sphere = SphereAround(frame, Splits[count][cascade] * distance);
        var radius = sphere.W;
        var up = MathF.Abs(light.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY;
        var turn = ViewProjection.Look(Vector3.Zero, -light, up);
        var texel = radius * 2 / tile;
        var centre = Vector3.Transform(sphere.AsVector3(), turn);
        centre = new Vector3(MathF.Round(centre.X / texel) * texel, MathF.Round(centre.Y / texel) * texel, centre.Z);
        Matrix4x4.Invert(turn, out var back);
        var place = Vector3.Transform(centre, back);

        slice.OffsetX = cascade % 2 * tile;
        slice.OffsetY = cascade / 2 * tile;
        slice.Resolution = tile;
        slice.View = ViewProjection.Look(place + (light * (radius + CasterReach)), -light, up);
        slice.Projection = ViewProjection.Flat(radius * 2, radius * 2, 0, (radius * 2) + CasterReach);
        slice.WorldToShadow = slice.View * slice.Projection * ToMap(slice, width, height);
        slice.Sphere = sphere;
        return true;
    }

    /// <summary>How far casters are pushed away from the light, and how far they shrink, in metres.</summary>
    public static Vector4 Bias(PipelineSettings settings, in ShadowSlice slice)
    {
        var texel = 2 / slice.Projection.M11 / slice.Resolution;
        return new Vector4(-settings.ShadowDepthBias * texel, -settings.ShadowNormalBias * texel, 0, 0);
    }

    /// <summary>
    /// A ball around everything in the picture that is no farther from the camera. It grows in steps: a camera that opens up with
    /// speed would make the edges of shadows crawl.
    /// </summary>
    private static Vector4 SphereAround(FrameData frame, float distance)
    {
        if (frame.Camera.FlatHeight > 0)
        {
            var height = frame.Camera.FlatHeight;
            var corner = new Vector3(height * frame.Aspect, height, distance);
            return new Vector4(frame.Position + (frame.Forward * (distance / 2)), corner.Length() / 2);
        }

        var tangent = MathF.Tan(frame.Camera.FieldOfView * (MathF.PI / 360));
        var corners = MathF.Atan(tangent * MathF.Sqrt(1 + (frame.Aspect * frame.Aspect)));
        var (sin, cos) = MathF.SinCos(MathF.Max(corners, MathF.PI / 4));
        var radius = MathF.Min(1, MathF.Ceiling(sin * RadiusSteps) / RadiusSteps);
        return new Vector4(frame.Position + (frame.Forward * (cos * distance)), radius * distance);
    }

    private static Matrix4x4 ToMap(in ShadowSlice slice, int width, int height)
    {
        var scale = new Vector3(slice.Resolution / (float)width, slice.Resolution / (float)height, 1) / 2;
        var offset = new Vector3(slice.OffsetX / (float)width, slice.OffsetY / (float)height, 0) + scale;
        return Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(offset);
    }
}
