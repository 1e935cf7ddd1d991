namespace Zell.Clankers.Quality;

/// <summary>Size and smoothness of the picture, and how often it comes.</summary>
public sealed class GeneralScalingGroup : ScalingGroup
{
    public ScalingGroupValue<QualityLevel> profileType = new(QualityLevel.Standard);

    /// <summary>Kept and shown only: the renderer makes such a texture whenever an effect reads it.</summary>
    public ScalingGroupValue<bool> depthTexture = new(true);

    public ScalingGroupValue<bool> HDR = new(true);

    /// <summary>Samples a pixel.</summary>
    [GPUActionGroupValue]
    public ScalingGroupValue<int> antialiasingMode = new(1);

    [GPUActionGroupValue]
    public ScalingGroupValue<float> renderScale = new(1);

    public ScalingGroupValue<VSync> vSync = new(VSync.EveryVBlank);

    public ScalingGroupValue<TargetFPS> targetFps = new(TargetFPS.DeviceMax);

    /// <summary>Milliseconds that a frame may take before the picture becomes simpler. Where nobody sets it, the rate of the frames says so.</summary>
    public ScalingGroupValue<float> frameBudget = new(0);

    /// <summary>Below 1 things become rough nearer to the camera.</summary>
    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<float> lodBias = new(1);

    /// <summary>Kept and shown only, as the next one: there is one way to draw things.</summary>
    [CPUActionGroupValue]
    public ScalingGroupValue<bool> useSRPBatcher = new(true);

    [CPUActionGroupValue]
    public ScalingGroupValue<bool> supportsDynamicBatching = new(false);

    internal override void Apply(in ValueSource from, IQualitySettings settings)
    {
        settings.qualityLevel = from.Get<GeneralScalingGroup, QualityLevel>(group => group.profileType, settings.qualityLevel);
        settings.vSyncCount = (int)from.Get<GeneralScalingGroup, VSync>(group => group.vSync, (VSync)settings.vSyncCount);
        settings.lodBias = from.Get<GeneralScalingGroup, float>(group => group.lodBias, settings.lodBias);
        var asset = settings.pipelineAsset;
        asset.IsHdr = from.Get<GeneralScalingGroup, bool>(group => group.HDR, asset.IsHdr);
        asset.Samples = Math.Clamp(from.Get<GeneralScalingGroup, int>(group => group.antialiasingMode, asset.Samples), 1, 8);
        asset.RenderScale = Math.Clamp(from.Get<GeneralScalingGroup, float>(group => group.renderScale, asset.RenderScale), 0.1f, 2);
        settings.targetFrameRate = (int)from.Get<GeneralScalingGroup, TargetFPS>(group => group.targetFps, (TargetFPS)settings.targetFrameRate);
    }
}
