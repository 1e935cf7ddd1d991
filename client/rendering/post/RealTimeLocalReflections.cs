/*
 * Adds a pass before transparent things that draws reflections into the camera's colour. The
 * feature creates the pass once and enqueues it only in frames with post-processing and an active
 * component. The pass copies the colour, binds the depth and lets its own ReflectionsEffect draw
 * from the copy back into the colour.
 */
using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Rendering.PostProcessing;

/// <summary>Mirrors solid things in smooth ground before clear ones are drawn, so that smoke and light lie over the reflections.</summary>
public sealed class RealTimeLocalReflections : RendererFeature
{
    private RealTimeLocalReflectionsPass? rtlrPass;

    public override void Create() => rtlrPass = new RealTimeLocalReflectionsPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        if (frame.PostProcessing && frame.Volumes.IsActive<RealTimeLocalReflectionsComponent>())
        {
            renderer.EnqueuePass(rtlrPass);
        }
    }
}

internal sealed class RealTimeLocalReflectionsPass() : RenderPass(RenderEvent.BeforeTransparents)
{
    private static readonly TargetHandle CameraColour = new("_CameraColorTexture");
    private static readonly TargetHandle DepthAttachment = new("_CameraDepthAttachment");
    private static readonly TargetHandle Copy = new("_TempColorTexture");
    private static readonly int DepthTexture = ShaderProperty.Of("_CameraDepthTexture");

    private readonly ReflectionsEffect effect = new();

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        // Without usable shaders or a colour texture to read, the picture stays as it is.
        if (!effect.CanDraw(commands) || commands.Find(CameraColour) is null)
        {
            return;
        }

        using var scope = commands.Scope("Real-Time Local Reflections");
        // The effect writes to the camera's colour, so it has to read from a copy: a target can't
        // be sampled dependably while it is drawn into.
        commands.GetTemporary(Copy, frame.Description with { Samples = 1 });
        commands.Blit(CameraColour, Copy);
        commands.SetGlobal(DepthTexture, DepthAttachment);
        // Calls the overload that takes settings. The inherited Draw and IsWanted would ask for
        // ClankersScreenSpaceReflections instead.
        effect.Draw(commands, frame.Volumes.Find<RealTimeLocalReflectionsComponent>()!, frame.Description, Copy, CameraColour);
    }

    public override void FrameCleanup(RenderCommands commands) => commands.ReleaseTemporary(Copy);
}
