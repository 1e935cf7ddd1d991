using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>What the game's renderer is built from. Quality profiles change it while the game runs.</summary>
public sealed class ClankersRendererData : RendererData
{
    private const string BloomLayer = "Bloom";

    private bool disableBuiltInShadows;
    private bool softShadowsEnabled = true;
    private bool hqSoftShadows;
    private int opaqueLayers = Layers.All;
    private int transparentLayers = Layers.All;

    public ClankersRendererData() => Features = [new LevelShadows(), new Wind(), new Fog(), new Sprites()];

    /// <summary>The shaders of the passes over the whole picture.</summary>
    public ShaderResources Shaders { get; set; } = new();

    /// <summary>What glows by the bloom layer is never drawn here: <see cref="RenderBloomObjects"/> does.</summary>
    public int OpaqueLayerMask
    {
        get => opaqueLayers & ~Layers.Mask(BloomLayer);
        set => opaqueLayers = value;
    }

    public int TransparentLayerMask
    {
        get => transparentLayers & ~Layers.Mask(BloomLayer);
        set => transparentLayers = value;
    }

    public StencilState DefaultStencilState { get; set; }

    /// <summary>Off, no shadow falls on clear things.</summary>
    public bool ShadowTransparentReceive { get; set; } = true;

    /// <summary>No shadows of what moves.</summary>
    public bool DisableBuiltInShadows
    {
        get => disableBuiltInShadows;
        set => Change(ref disableBuiltInShadows, value);
    }

    public bool SofShadowsEnabled
    {
        get => softShadowsEnabled;
        set => Change(ref softShadowsEnabled, value);
    }

    public bool HqSofShadowsEnabled
    {
        get => hqSoftShadows;
        set => Change(ref hqSoftShadows, value);
    }

    /// <summary>Slices of the shadow map far away are drawn less often.</summary>
    public bool InterleavedShadowCascadesUpdate { get; set; }

    /// <summary>Each slice is drawn every so many frames.</summary>
    public int[] ShadowCascadesRefreshRate { get; set; } = [1, 1, 2, 2];

    internal override PipelineRenderer CreateRenderer(RenderCommands commands) => new ClankersRenderer(this, commands);

    private void Change(ref bool setting, bool value)
    {
        if (setting != value)
        {
            setting = value;
            MarkChanged();
        }
    }

    /// <summary>Names of shaders.</summary>
    public sealed record ShaderResources
    {
        public string BlitPS { get; init; } = "blit";

        public string CopyDepthPS { get; init; } = "copy-depth";

        public string SamplingPS { get; init; } = "sampling";

        public string ClearShadowMapPS { get; init; } = "clear-shadow-map";
    }
}
