using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>Copies the depth of a picture to where its camera draws in the end, for tools that draw over it.</summary>
public sealed class SceneViewDepthCopyPass(RenderEvent when, Material? copyDepthMaterial) : RenderPass(when)
{
    private const string ProfilerTag = "Copy Depth for Scene View";

    private static readonly int CameraDepthAttachment = ShaderProperty.Of("_CameraDepthAttachment");

    public TargetHandle source { get; private set; }

    public void Setup(TargetHandle from) => source = from;

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        if (copyDepthMaterial is null)
        {
            EngineLog.Error($"Missing {nameof(copyDepthMaterial)}. {GetType().Name} render pass will not execute. "
                + "Check for missing reference in the renderer resources.");
            return;
        }

        using var scope = commands.Scope(ProfilerTag);
        commands.SetTarget(TargetHandle.CameraTarget);
        commands.SetGlobal(CameraDepthAttachment, source);
        commands.DrawFullScreen(copyDepthMaterial);
    }
}
