/*
 * Traces reflections in a smaller picture, blurs them and joins them with the source. Two paths
 * lead here: the post-processing chain calls the inherited Draw, which looks up its settings, and
 * RealTimeLocalReflectionsPass passes its own component to the public overload. Both temporaries
 * are got and released within one call.
 */
using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Smooth ground mirrors what the picture shows above it.</summary>
internal sealed class ReflectionsEffect() : PostEffect("reflections-trace", "reflections-blur", "reflections-join")
{
    private static readonly TargetHandle TempA = new("_TempATexture");
    private static readonly TargetHandle TempB = new("_TempBTexture");
    private static readonly int Reflected = ShaderProperty.Of("_SSRTexture");
    private static readonly int Direction = ShaderProperty.Of("_BlurDirection");
    private static readonly int Trace = ShaderProperty.Of("_ReflectionTrace");

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<ClankersScreenSpaceReflections>();

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination) =>
        Draw(commands, frame.Volumes.Find<ClankersScreenSpaceReflections>()!, size, source, destination);

    public void Draw(
        RenderCommands commands, ReflectionsComponent settings, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        // The parameter starts at 1, so this doesn't divide by zero; 2 turns 1920 by 1080 into 960
        // by 540.
        var small = new TextureDescription(
            size.Width / settings.downsampleAmount, size.Height / settings.downsampleAmount, TextureFormat.Rgba16F);
        commands.GetTemporary(TempA, small);
        commands.GetTemporary(TempB, small);
        // The step becomes a part of the picture's height: 16 / 1080 is about 0.015.
        commands.SetGlobal(
            Trace, new Vector4(settings.iterationDistanceStep / size.Height, settings.maxReflectionDistance, settings.maxIterations, 0));
        commands.Blit(source, TempA, Shader(0));
        // Each round blurs across into TempB and down into TempA again, so the result is in TempA
        // after any number of rounds, even none.
        for (var i = 0; i < settings.blurAmount; i++)
        {
            commands.SetGlobal(Direction, new Vector4(1, 0, 3, 0));
            commands.Blit(TempA, TempB, Shader(1));
            commands.SetGlobal(Direction, new Vector4(0, 1, 3, 0));
            commands.Blit(TempB, TempA, Shader(1));
        }

        commands.SetGlobal(Reflected, TempA);
        // Showing only reflections is a plain copy of TempA; otherwise the join reads the source
        // along with the texture bound above.
        commands.Blit(settings.showReflectionsOnly ? TempA : source, destination, settings.showReflectionsOnly ? null : Shader(2));
        commands.ReleaseTemporary(TempA);
        commands.ReleaseTemporary(TempB);
    }
}
