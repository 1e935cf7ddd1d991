using System.Numerics;
using Zell.Engine;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Uses every material of the game while a level begins. A graphics driver translates a shader when it first draws with it, and the
/// picture must not stop for that when the first soap bubble appears in the middle of a match.
/// </summary>
public sealed class MaterialWarmUp : RendererFeature
{
    /// <summary>Vehicles, and with them their shadows, come a moment after the level.</summary>
    private const float Seconds = 3;

    private MaterialWarmUpPass? pass;

    public override void Create() => pass = new MaterialWarmUpPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        if (Runtime.Current.Time.Now - frame.World.LevelStart < Seconds)
        {
            renderer.EnqueuePass(pass);
        }
    }
}

internal sealed class MaterialWarmUpPass() : RenderPass(RenderEvent.BeforeTransparents)
{
    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");
    private static readonly MeshData Anything = Models.MakeBlock(0, 0);

    private static readonly ShaderKeyword DepthMrt = ShaderKeyword.Of("_DEPTH_MRT_ENABLED");
    private static readonly ShaderKeyword Mirrors = ShaderKeyword.Of("MIRRORS");

    private readonly HashSet<ulong> done = [];

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        if (!done.Add(commands.Keywords))
        {
            return;
        }

        using var scope = commands.Scope("Warm Up");
        Warm(commands, 0);
        if (commands.IsOn(DepthMrt))
        {
            Warm(commands, DepthMrt.Bit | Mirrors.Bit);   // a slow machine goes on without them
        }
    }

    private static void Warm(RenderCommands commands, ulong without)
    {
        foreach (var material in Materials.All)
        {
            foreach (var needless in (ReadOnlySpan<ulong>)[0, Fog.Keywords, ShadowKeywords.Softness, Fog.Keywords | ShadowKeywords.Softness])
            {
                commands.Use(material, isFullScreen: false, needless | without).Set(ObjectToWorld, default(Matrix4x4));
                commands.DrawPart(Anything, 0, 3);   // a triangle without any size
            }
        }
    }
}
