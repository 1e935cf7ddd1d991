using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Rendering.PostProcessing;

/// <summary>
/// Draws what is not clear, and its depth as numbers into a second texture: a target with several samples a pixel can't be
/// copied as it is.
/// </summary>
public sealed class DrawOpaquesAndDepthPass(string name, RenderEvent when, int layerMask, StencilState stencil)
    : DrawObjectsPass(name, when, RenderQueue.Opaque, layerMask, stencil)
{
    private TargetHandle colorAttachmentHandle;
    private TargetHandle depthAttachmentHandle;
    private TargetHandle destinationAttachmentHandle;
    private TextureDescription descriptor;

    public void Setup(in TextureDescription camera, TargetHandle colour, TargetHandle depth, TargetHandle destination)
    {
        (colorAttachmentHandle, depthAttachmentHandle, destinationAttachmentHandle) = (colour, depth, destination);
        descriptor = camera with { Format = TextureFormat.R32F, IsSmooth = false };
    }

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        commands.GetTemporary(destinationAttachmentHandle, descriptor);
        ConfigureTarget(colorAttachmentHandle, depthAttachmentHandle, destinationAttachmentHandle);
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        commands.Device.ClearSecondColour(Vector4.One);   // where nothing is drawn, it is far away
        base.Execute(commands, frame);
    }

    public override void FrameCleanup(RenderCommands commands) => commands.ReleaseTemporary(destinationAttachmentHandle);
}
