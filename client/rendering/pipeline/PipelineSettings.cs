using Zell.Engine.Content;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

public enum ShadowCascades
{
    One = 0,
    Two = 1,
    Four = 2,
}

public enum ColourGradingMode
{
    LowDynamicRange = 0,
    HighDynamicRange = 1,

    /// <summary>The game publishes its own lookup texture.</summary>
    CustomLUT = 2,
}

/// <summary>How the picture is made, for all cameras. Quality profiles change it while the game runs.</summary>
public sealed class PipelineSettings : DataAsset
{
    /// <summary>Cameras choose one by its place in the list. Only the first is for players.</summary>
    public List<RendererData> Renderers { get; set; } =
        [new ClankersRendererData(), new GeometryRendererData(), new GeometryRendererData { ShowsDensity = true }];

    /// <summary>Light is kept finely; else in half the memory, and slow gradients may show steps.</summary>
    public bool IsHdr { get; set; } = true;

    /// <summary>Samples a pixel. A graphics card can afford 4; the processor alone can't.</summary>
    public int Samples { get; set; } = 1;

    /// <summary>Pixels drawn to a pixel shown, along each side.</summary>
    public float RenderScale { get; set; } = 1;

    public bool PostProcessing { get; set; } = true;

    public ColourGradingMode GradingMode { get; set; } = ColourGradingMode.HighDynamicRange;

    /// <summary>Steps of each colour in the tables that change colours, where the game makes them itself.</summary>
    public int LutSize { get; set; } = GradeTable.Size;

    /// <summary>The copy that clear things may look through is so many times smaller.</summary>
    public int OpaqueDownsampling { get; set; } = 2;

    public bool MainLightShadows { get; set; } = true;

    public bool SoftShadows { get; set; } = true;

    /// <summary>Farther away the edges of shadows are smaller than a pixel, and one reading of the map does.</summary>
    public float SoftShadowDistance { get; set; } = float.PositiveInfinity;

    /// <summary>
    /// What moves casts its shadow into the map of what stands still, so that each pixel reads one map instead of two. There are
    /// no cascades then.
    /// </summary>
    public bool OneShadowMap { get; set; }

    /// <summary>Shadows of clouds drift over the level. Each pixel costs more then.</summary>
    public bool CloudShadows { get; set; } = true;

    /// <summary>Size of the whole shadow map.</summary>
    public int ShadowResolution { get; set; } = 2048;

    public float ShadowDistance { get; set; } = 27;

    public ShadowCascades Cascades { get; set; } = ShadowCascades.One;

    /// <summary>In texels: how far a shadow starts behind the surface that casts it, and how much that one shrinks.</summary>
    public float ShadowDepthBias { get; set; } = 1.5f;

    public float ShadowNormalBias { get; set; } = 2;

    /// <summary>Things become rough so many times farther away.</summary>
    public float LodBias { get; set; } = 1;

    internal TextureFormat ColourFormat => IsHdr ? TextureFormat.Rgba16F : TextureFormat.R11G11B10F;

    internal int CascadeCount => 1 << (int)Cascades;
}
