using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Fills with sky what nothing else covers.</summary>
internal sealed class SkyPass(RenderEvent when) : RenderPass(when)
{
    private readonly Material sky = new("sky") { State = RenderState.FullScreen with { Depth = Comparison.LessOrEqual } };

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Sky");
        commands.DrawFullScreen(sky);
    }
}
