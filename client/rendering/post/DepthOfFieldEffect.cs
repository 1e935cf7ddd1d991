/*
 * Blurs a smaller copy of the picture and joins it with the sharp one. Draw first prepares the
 * copy in Ping; bokeh mode then gathers it into Pong over a kernel of points, while the plain mode
 * blurs it across into Pong and down into Ping again. Whichever holds the result is bound for the
 * join, which reads the full source and writes the destination. The kernel is kept between frames
 * and computed again only when the blade settings change.
 */
using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>What is out of focus blurs: plainly from a distance on, or as through a lens with an aperture of some corners.</summary>
internal sealed class DepthOfFieldEffect() : PostEffect("focus-prepare", "focus-blur", "focus-gather", "focus-join")
{
    private const int Rings = 3;
    private const int PointsPerRing = 7;

    private static readonly TargetHandle Ping = new("_PingTexture");
    private static readonly TargetHandle Pong = new("_PongTexture");
    private static readonly int Blurred = ShaderProperty.Of("_DofTexture");
    private static readonly int CoCParams = ShaderProperty.Of("_CoCParams");
    private static readonly int Depth = ShaderProperty.Of("_DepthParams");
    private static readonly int Kernel = ShaderProperty.Of("_BokehKernel");
    private static readonly int BlurDirection = ShaderProperty.Of("_BlurDirection");
    private static readonly ShaderKeyword IsBokeh = ShaderKeyword.Of("BOKEH");

    private static readonly ShaderKeyword IsFine = ShaderKeyword.Of("_HIGH_QUALITY_SAMPLING");

    /// <summary>
    /// Ring n has n * 7 points, so three rings need 7 + 14 + 21 = 42 places, just as many as
    /// Prepare fills.
    /// </summary>
    private readonly Vector4[] kernel = new Vector4[Rings * (Rings + 1) / 2 * PointsPerRing];
    private (int Blades, float Curvature, float Rotation) builtFor;

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<ClankersDepthOfField>();

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        var lens = frame.Volumes.Find<ClankersDepthOfField>()!;
        var bokeh = lens.mode.Value == DepthOfFieldMode.Bokeh;
        // Bokeh always works at half size. The plain blur divides by two to the power of the
        // steps: 2 steps turn a width of 1920 into 480.
        var smaller = bokeh ? 2 : MathF.Pow(2, lens.undersamplingSteps);
        var small = new TextureDescription((int)(size.Width / smaller), (int)(size.Height / smaller), TextureFormat.Rgba16F);
        commands.GetTemporary(Ping, small);
        commands.GetTemporary(Pong, small);
        commands.SetKeyword(IsBokeh, bokeh);
        commands.SetKeyword(IsFine, lens.highQualitySampling);
        commands.SetGlobal(Depth, DepthParams(frame.Camera));
        commands.SetGlobal(CoCParams, bokeh ? BokehParams(lens, size.Width, size.Height) : GaussianParams(lens, small.Width));
        commands.Blit(source, Ping, Shader(0));
        if (bokeh)
        {
            Prepare(lens);
            commands.SetGlobal(Kernel, kernel);
            commands.Blit(Ping, Pong, Shader(2));
            commands.SetGlobal(Blurred, Pong);
        }
        else
        {
            // One direction at a time needs far fewer samples than a square blur. The second draw
            // returns to Ping, so Ping is bound here and not Pong.
            commands.SetGlobal(BlurDirection, new Vector4(1, 0, 0, 0));
            commands.Blit(Ping, Pong, Shader(1));
            commands.SetGlobal(BlurDirection, new Vector4(0, 1, 0, 0));
            commands.Blit(Pong, Ping, Shader(1));
            commands.SetGlobal(Blurred, Ping);
        }

        commands.Blit(source, destination, Shader(3));
        commands.ReleaseTemporary(Ping);
        commands.ReleaseTemporary(Pong);
    }

    /// <summary>
    /// The end is never nearer than the start. The radius grows with the width of the small
    /// picture, so the blur looks alike at different sizes, up to a limit of 2: width 480 and a
    /// radius of 1 give 0.44.
    /// </summary>
    internal static Vector4 GaussianParams(ClankersDepthOfField lens, int width) => new(
        lens.gaussianStart, MathF.Max(lens.gaussianStart, lens.gaussianEnd), MathF.Min(width / 1080f * lens.gaussianMaxRadius, 2), 0);

    /// <summary>A lens can't focus nearer than its focal length: there the circle would have no end.</summary>
    internal static Vector4 BokehParams(ClankersDepthOfField lens, int width, int height)
    {
        // Millimetres become metres, the unit of the focus distance. A 50 mm lens at aperture 5.6
        // focused at 10 m gives 50 / 5.6 * 0.05 / 9.95, about 0.045.
        var focal = lens.focalLength / 1000;
        var largest = lens.focalLength / lens.aperture * focal / MathF.Max(lens.focusDistance - focal, 0.01f);
        // The limit on the radius is 14 pixels as a part of the height, about 0.013 at 1080; below
        // a height of 280 the cap of 0.05 takes over.
        return new Vector4(lens.focusDistance, largest, MathF.Min(0.05f, 14f / height), height / (float)width);
    }

    private void Prepare(ClankersDepthOfField lens)
    {
        var wanted = (lens.bladeCount.Value, lens.bladeCurvature.Value, lens.bladeRotation.Value);
        if (builtFor == wanted)
        {
            return;
        }

        builtFor = wanted;
        float blades = lens.bladeCount, rotation = lens.bladeRotation * (MathF.PI / 180);
        var at = 0;
        for (var ring = 1; ring <= Rings; ring++)
        {
            // Gives 8/22, 15/22 and 22/22 for the three rings, so the outermost lies exactly at
            // radius 1.
            var radius = (ring + (1f / PointsPerRing)) / (Rings + (1f / PointsPerRing));
            for (var point = 0; point < ring * PointsPerRing; point++)
            {
                var angle = MathF.Tau * point / (ring * PointsPerRing);
                // Measures the angle from the middle of the nearest side of the polygon. With 6
                // blades the next line then gives a factor of 0.87 at the middle of a side and 1
                // at a corner. A curvature of 1 makes the exponent 0 and the shape a circle.
                var side = MathF.Cos(angle - (MathF.Tau / blades * MathF.Floor(((blades * angle) + MathF.PI) / MathF.Tau)));
                var r = radius * MathF.Pow(MathF.Cos(MathF.PI / blades) / side, 1 - lens.bladeCurvature);
                kernel[at++] = new Vector4(r * MathF.Cos(angle - rotation), r * MathF.Sin(angle - rotation), 0, 0);
            }
        }
    }
}
