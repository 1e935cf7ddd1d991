namespace Zell.Clankers.Rendering;

/// <summary>Draws the things of one layer: those that glow, for players whose machine can't afford real bloom.</summary>
public sealed class RenderBloomObjects : RendererFeature
{
    private DrawObjectsPass? pass;

    /// <summary>When they are drawn.</summary>
    public RenderEvent Event { get; set; } = RenderEvent.BeforeTransparents;

    public RenderQueue Queue { get; set; } = RenderQueue.Transparent;

    public int LayerMask { get; set; } = Layers.Mask("Bloom");

    public bool enabled { get; set; } = true;

    public override void Create() => pass = new DrawObjectsPass("Render Bloom Objects", Event, Queue, LayerMask);

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        if (enabled)
        {
            renderer.EnqueuePass(pass);
        }
    }
}
