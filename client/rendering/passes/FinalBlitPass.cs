namespace Zell.Clankers.Rendering;

/// <summary>Brings the finished picture to where the camera draws in the end.</summary>
internal sealed class FinalBlitPass(RenderEvent when, Material blit, Material develop) : RenderPass(when)
{
    private TargetHandle source;
    private bool isDeveloped;

    /// <param name="from">The picture.</param>
    /// <param name="developed">It is in display colours already; else it is still linear light.</param>
    public void Setup(TargetHandle from, bool developed) => (source, isDeveloped) = (from, developed);

    public override void Configure(RenderCommands commands, in Engine.Desktop.TextureDescription description) =>
        ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Final Blit");
        commands.SetTarget(TargetHandle.CameraTarget);
        var (x, y, width, height) = frame.PixelRect;
        commands.SetViewport(x, y, width, height);
        commands.Blit(source, isDeveloped ? blit : develop);
    }
}
