/*
 * Smooths edges in three draws: the first finds edges in the source, the second turns them into
 * blend weights with the help of the area texture, and the third draws the source again into the
 * destination by those weights. The keywords and the area texture must be set before the draws,
 * and the weights must live until the last one.
 */
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Smooths edges by their shape: steps become the slanted line that they stand for, and nothing else gets softer.</summary>
internal sealed class ShapesEffect() : PostEffect("shapes-edges", "shapes-weights", "shapes-blend")
{
    private const string Areas = "textures/edge-areas";

    private static readonly TargetHandle Edges = new("_EdgeTexture");
    private static readonly TargetHandle Weights = new("_BlendTexture");
    private static readonly int Area = ShaderProperty.Of("_AreaTexture");
    private static readonly ShaderKeyword IsLow = ShaderKeyword.Of("_SMAA_PRESET_LOW");
    private static readonly ShaderKeyword IsMedium = ShaderKeyword.Of("_SMAA_PRESET_MEDIUM");

    public override bool IsWanted(FrameData frame) => frame.Camera.AntiAliasing == AntiAliasing.Shapes;

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        // Both keywords are off for any quality other than low and medium. Each is set every time,
        // so no earlier choice lingers.
        commands.SetKeyword(IsLow, frame.Camera.AntiAliasingQuality == AntiAliasingQuality.Low);
        commands.SetKeyword(IsMedium, frame.Camera.AntiAliasingQuality == AntiAliasingQuality.Medium);
        commands.SetGlobal(Area, commands.Texture(Areas));
        commands.GetTemporary(Edges, new TextureDescription(size.Width, size.Height, TextureFormat.Rgba8));
        commands.GetTemporary(Weights, new TextureDescription(size.Width, size.Height, TextureFormat.Rgba8) { IsSmooth = false });
        commands.Blit(source, Edges, Shader(0));
        commands.Blit(Edges, Weights, Shader(1));
        // Reads the source and not the edges, which is why the destination has to be a different
        // target.
        commands.Blit(source, destination, Shader(2));
        commands.ReleaseTemporary(Edges);
        commands.ReleaseTemporary(Weights);
    }
}
