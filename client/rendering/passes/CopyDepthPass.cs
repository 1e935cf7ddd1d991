using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Copies the depth of the picture, so that shaders can read it while it is still tested against.</summary>
internal sealed class CopyDepthPass(RenderEvent when, Material copyDepth) : RenderPass(when)
{
    private static readonly int CameraDepthAttachment = ShaderProperty.Of("_CameraDepthAttachment");

    private TargetHandle source;
    private TargetHandle destination;

    public void Setup(TargetHandle from, TargetHandle to) => (source, destination) = (from, to);

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        commands.GetTemporary(destination, description with { Format = TextureFormat.Depth24, Samples = 1, IsSmooth = false });
        ConfigureTarget(destination);
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Copy Depth");
        commands.SetGlobal(CameraDepthAttachment, source);
        commands.DrawFullScreen(copyDepth);
    }

    public override void FrameCleanup(RenderCommands commands) => commands.ReleaseTemporary(destination);
}
