using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Copies the picture so far, as it is or smaller, for surfaces that show what is behind them.</summary>
internal sealed class CopyColourPass(RenderEvent when, Material sampling) : RenderPass(when)
{
    private TargetHandle source;
    private TargetHandle destination;
    private int downsampling = 1;

    public void Setup(TargetHandle from, TargetHandle to, int smaller) =>
        (source, destination, downsampling) = (from, to, Math.Max(1, smaller));

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        commands.GetTemporary(destination, description with
        {
            Width = description.Width / downsampling, Height = description.Height / downsampling, Samples = 1,
        });
        ConfigureTarget(destination);
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Copy Colour");
        commands.Blit(source, downsampling > 1 ? sampling : null);
    }

    public override void FrameCleanup(RenderCommands commands) => commands.ReleaseTemporary(destination);
}
