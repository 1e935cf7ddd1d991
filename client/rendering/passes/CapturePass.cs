namespace Zell.Clankers.Rendering;

/// <summary>Hands the colours, still light, to those who take pictures of the camera.</summary>
public sealed class CapturePass(RenderEvent when) : RenderPass(when)
{
    private const string ProfilerTag = "Capture Pass";

    private TargetHandle cameraColorHandle;

    public void Setup(TargetHandle colour) => cameraColorHandle = colour;

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope(ProfilerTag);
        var actions = frame.Camera.CaptureActions;
        for (var i = 0; i < actions.Count; i++)
        {
            actions[i](cameraColorHandle, commands);
        }
    }
}
