using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Smears the picture along the way that each point of it went since the frame before.</summary>
internal sealed class MotionBlurEffect() : PostEffect("motion-blur")
{
    private static readonly int Before = ShaderProperty.Of("_PrevViewProjM");
    private static readonly int Blur = ShaderProperty.Of("_MotionBlur");

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<MotionBlur>();

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        var settings = frame.Volumes.Find<MotionBlur>()!;
        commands.SetGlobal(Before, frame.Camera.TakeHistory(frame.WorldToClip, Runtime.Current.Time.FrameCount));
        commands.SetGlobal(Blur, new Vector4(settings.intensity, settings.clamp, 4 + (settings.quality * 2), 0));
        commands.Blit(source, destination, Shader(0));
    }
}

internal sealed class PaniniEffect() : PostEffect("panini")
{
    private static readonly int Params = ShaderProperty.Of("_Params");

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<PaniniProjection>() && frame.Camera.FlatHeight <= 0;

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        var settings = frame.Volumes.Find<PaniniProjection>()!;
        var y = MathF.Tan(frame.Camera.FieldOfView * (MathF.PI / 360));
        commands.SetGlobal(Params, ParamsFor(y * size.Width / size.Height, y, settings.distance, settings.cropToFit));
        commands.Blit(source, destination, Shader(0));
    }

    /// <summary>Half the view at a distance of 1, and how much of it is left when nothing beyond its edges may show.</summary>
    internal static Vector4 ParamsFor(float x, float y, float distance, float cropToFit)
    {
        var cos = 1 / MathF.Sqrt((x * x) + 1);
        var crop = cos * (1 + distance) / (cos + distance);
        return new Vector4(x, y, distance, 1 + ((Math.Clamp(crop, 0, 1) - 1) * cropToFit));
    }
}
