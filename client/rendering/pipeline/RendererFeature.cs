namespace Zell.Clankers.Rendering;

/// <summary>Adds passes to a renderer, without the renderer knowing of it.</summary>
public abstract class RendererFeature
{
    public bool IsActive { get; set; } = true;

    /// <summary>Once for each renderer that is built from the data.</summary>
    public abstract void Create();

    /// <summary>Once a camera and frame: queue what is wanted.</summary>
    public abstract void AddPasses(PipelineRenderer renderer, FrameData frame);
}
