using Zell.Clankers.Rendering;

namespace Zell.Clankers.Quality;

public enum BloomType
{
    Disabled = 0,

    /// <summary>Found in the picture.</summary>
    High = 1,

    /// <summary>Things of the layer "Bloom" instead.</summary>
    Low = 2,
}

/// <summary>None is less than the simple one, and that is less than the real one.</summary>
[System.Text.Json.Serialization.JsonConverter(typeof(ScalingGroupValueConverter))]
public sealed class BloomTypeScalingGroupValue(BloomType value) : ScalingGroupValue<BloomType>(value)
{
    protected override BloomType Lower(BloomType one, BloomType other) =>
        one == BloomType.Disabled || other == BloomType.Disabled ? BloomType.Disabled : one > other ? one : other;
}

/// <summary>What is done to the finished picture.</summary>
public sealed class CKPostProcessingScalingGroup : ScalingGroup
{
    public ScalingGroupValue<ColourGradingMode> colorGradingMode = new(ColourGradingMode.CustomLUT);

    /// <summary>Steps of each colour in the tables that are made while the game runs.</summary>
    public ScalingGroupValue<int> colorGradingLutSize = new(32);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> filmGrainEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> chromaticAberrationEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> lensDistortionEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> vignetteEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> postProcessingEnabled = new(true);

    [GPUActionGroupValue]
    public BloomTypeScalingGroupValue bloomType = new(BloomType.High);

    [GPUActionGroupValue]
    public ScalingGroupValue<float> bloomSamplingQuality = new(2);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> depthOfFieldEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> depthOfFieldHQSamplingEnabled = new(false);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> screenSpaceReflectionEnabled = new(false);

    internal override void Apply(in ValueSource from, IQualitySettings settings)
    {
        var asset = settings.pipelineAsset;
        asset.PostProcessing = from.Get<CKPostProcessingScalingGroup, bool>(group => group.postProcessingEnabled, asset.PostProcessing);
        asset.GradingMode = from.Get<CKPostProcessingScalingGroup, ColourGradingMode>(group => group.colorGradingMode, asset.GradingMode);
        asset.LutSize = Math.Clamp(from.Get<CKPostProcessingScalingGroup, int>(group => group.colorGradingLutSize, asset.LutSize), 2, 64);
        var bloom = from.Get<CKPostProcessingScalingGroup, BloomType>(group => group.bloomType, BloomType.High);
        foreach (var feature in asset.Renderers[0].Features)
        {
            if (feature is RenderBloomObjects glowing && glowing.LayerMask == Layers.Mask("Bloom"))
            {
                glowing.enabled = bloom == BloomType.Low;
            }
        }
    }

    internal override void Apply(in ValueSource from, VolumeProfile volume)
    {
        Switch<FilmGrain>(from, volume, group => group.filmGrainEnabled);
        Switch<ChromaticAberration>(from, volume, group => group.chromaticAberrationEnabled);
        Switch<LensDistortion>(from, volume, group => group.lensDistortionEnabled);
        Switch<Vignette>(from, volume, group => group.vignetteEnabled);
        Switch<ClankersDepthOfField>(from, volume, group => group.depthOfFieldEnabled);
        Switch<ClankersScreenSpaceReflections>(from, volume, group => group.screenSpaceReflectionEnabled);
        if (volume.Find<ClankersDepthOfField>() is { } lens)
        {
            (lens.highQualitySampling.Value, lens.highQualitySampling.IsOverridden) =
                (from.Get<CKPostProcessingScalingGroup, bool>(group => group.depthOfFieldHQSamplingEnabled, false), true);
        }

        if (volume.Find<ClankersBloom>() is { } bloom)
        {
            bloom.Active = from.Get<CKPostProcessingScalingGroup, BloomType>(group => group.bloomType, BloomType.High) == BloomType.High;
            (bloom.undersamplingSteps.Value, bloom.undersamplingSteps.IsOverridden) =
                (from.Get<CKPostProcessingScalingGroup, float>(group => group.bloomSamplingQuality, 2), true);
        }
    }

    private static void Switch<T>(in ValueSource from, VolumeProfile volume, Func<CKPostProcessingScalingGroup, ScalingGroupValue<bool>> find)
        where T : VolumeComponent
    {
        if (volume.Find<T>() is { } component)
        {
            component.Active = from.Get(find, component.Active);
        }
    }
}
