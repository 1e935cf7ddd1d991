using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Draws only the edges of all triangles.</summary>
public sealed class GeometryRendererData : RendererData
{
    /// <summary>Edges add up, also behind others; else near things hide far ones.</summary>
    public bool ShowsDensity { get; set; }

    internal override PipelineRenderer CreateRenderer(RenderCommands commands) => new GeometryRenderer(this);
}

internal sealed class GeometryRenderer : PipelineRenderer
{
    private static readonly TargetHandle Colour = new("_CameraColorTexture");
    private static readonly TargetHandle Depth = new("_CameraDepthAttachment");

    private readonly EdgesPass edges;
    private readonly FinalBlitPass toScreen = new(RenderEvent.AfterRendering, new Material("blit"), new Material("blit") { State = RenderState.FullScreen });

    internal GeometryRenderer(GeometryRendererData data)
        : base(data) => edges = new EdgesPass(data.ShowsDensity);

    public override void Setup(RenderCommands commands, FrameData frame)
    {
        commands.GetTemporary(Colour, frame.Description with { Format = TextureFormat.Rgba8 });
        commands.GetTemporary(Depth, frame.Description with { Format = TextureFormat.DepthStencil, IsSmooth = false });
        ConfigureCameraTarget(Colour, Depth);
        toScreen.Setup(Colour, developed: false);
        EnqueuePass(edges);
        EnqueuePass(toScreen);
    }

    public override void Finish(RenderCommands commands)
    {
        commands.ReleaseTemporary(Colour);
        commands.ReleaseTemporary(Depth);
    }
}

internal sealed class EdgesPass(bool showsDensity) : RenderPass(RenderEvent.BeforeOpaques)
{
    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");
    private static readonly int LineColour = ShaderProperty.Of("_LineColour");
    private static readonly Vector4 Background = new(0.05f, 0.07f, 0.12f, 1);

    private readonly Material surface = new("edge-lines") { State = new RenderState { DepthBias = 1, SlopeBias = 1 } };
    private readonly Material lines = new("edge-lines")
    {
        State = new RenderState
        {
            IsWire = true, Culling = Culling.None, WritesDepth = false,
            Blending = showsDensity ? Blending.Cover : Blending.Replace,
            Depth = showsDensity ? Comparison.Always : Comparison.LessOrEqual,
        },
    };

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        commands.Clear(Background, depth: true);
        if (!showsDensity)
        {
            commands.SetGlobal(LineColour, Background);
            Draw(commands, frame.Seen.Opaque, surface);
        }

        commands.SetGlobal(LineColour, showsDensity ? new Vector4(0.09f, 0.045f, 0.015f, 0) : new Vector4(0.55f, 0.85f, 1, 1));
        Draw(commands, frame.Seen.Opaque, lines);
        Draw(commands, frame.Seen.Transparent, lines);
    }

    private static void Draw(RenderCommands commands, ReadOnlySpan<DrawItem> items, Material with)
    {
        foreach (ref readonly var item in items)
        {
            commands.Use(with, isFullScreen: false).Set(ObjectToWorld, item.Renderer.Transform.LocalToWorld);
            commands.DrawPart(item.Renderer.Mesh!, item.First, item.Count);
        }
    }
}
