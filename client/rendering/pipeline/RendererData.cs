using Zell.Engine.Content;

namespace Zell.Clankers.Rendering;

/// <summary>What a renderer is built from.</summary>
public abstract class RendererData : DataAsset
{
    public List<RendererFeature> Features { get; set; } = [];

    /// <summary>Grows with <see cref="MarkChanged"/>.</summary>
    internal int Version { get; private set; }

    /// <summary>The pipeline builds its renderer anew before the next frame.</summary>
    public void MarkChanged() => Version++;

    internal abstract PipelineRenderer CreateRenderer(RenderCommands commands);
}
