using Zell.Engine.Desktop;
using Zell.Rendering.PostProcessing;

namespace Zell.Clankers.Rendering;

/// <summary>What the game's renderer is built from. Quality profiles change it while the game runs.</summary>
public sealed class ClankersRendererData : RendererData
{
    private const string BloomLayer = "Bloom";

    private bool hasNoShadows;
    private bool softShadowsEnabled = true;
    private bool hqSoftShadows;
    private int opaqueLayers = Layers.All;
    private int transparentLayers = Layers.All;

    public ClankersRendererData() => Features =
    [
        new LevelShadows(), new ClankersColorGrade(), new ProjectorRendererFeature(), new Wind(), new Fog(), new MaterialWarmUp(), new RenderBloomObjects(), new RealTimeLocalReflections(), new Sprites(), new SpritesLensFlare(),
        new DrawnDebugLines(),
    ];

    public ClankersPostProcessData postProcessData { get; set; } = new();

    /// <summary>The shaders of the passes over the whole picture.</summary>
    public ShaderResources shaders { get; set; } = new();

    /// <summary>What glows by the bloom layer is never drawn here: <see cref="RenderBloomObjects"/> does.</summary>
    public int opaqueLayerMask
    {
        get => opaqueLayers & ~Layers.Mask(BloomLayer);
        set => opaqueLayers = value;
    }

    public int transparentLayerMask
    {
        get => transparentLayers & ~Layers.Mask(BloomLayer);
        set => transparentLayers = value;
    }

    public StencilState defaultStencilState { get; set; }

    /// <summary>Off, no shadow falls on clear things.</summary>
    public bool shadowTransparentReceive { get; set; } = true;

    /// <summary>No shadows of what moves.</summary>
    public bool disableBuiltInShadows
    {
        get => hasNoShadows;
        set => Change(ref hasNoShadows, value);
    }

    public bool sofShadowsEnabled
    {
        get => softShadowsEnabled;
        set => Change(ref softShadowsEnabled, value);
    }

    public bool hqSofShadowsEnabled
    {
        get => hqSoftShadows;
        set => Change(ref hqSoftShadows, value);
    }

    /// <summary>Slices of the shadow map far away are drawn less often.</summary>
    public bool interleavedShadowCascadesUpdate { get; set; }

    /// <summary>Each slice is drawn every so many frames.</summary>
    public int[] shadowCascadesRefreshRate { get; set; } = [1, 1, 2, 2];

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
        public string blitPS { get; init; } = "blit";

        public string copyDepthPS { get; init; } = "copy-depth";

        public string samplingPS { get; init; } = "sampling";

        public string clearShadowMapPS { get; init; } = "clear-shadow-map";
    }
}
