using Zell.Clankers.Rendering;

namespace Zell.Clankers.Quality;

public sealed class CKShadowsScalingGroup : ScalingGroup
{
    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<float> shadowDistance = new(50);

    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<ShadowCascades> shadowCascades = new(ShadowCascades.One);

    public ScalingGroupValue<float> shadowDepthBias = new(1);

    public ScalingGroupValue<float> shadowNormalBias = new(1);

    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<float> minimumHeightToCastShadows = new(0);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> softShadows = new(true);

    [GPUActionGroupValue]
    public ScalingGroupValue<bool> hqSoftShadows = new(false);

    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<bool> shadowsEnabled = new(true);

    /// <summary>See <see cref="PipelineSettings.OneShadowMap"/>.</summary>
    public ScalingGroupValue<bool> oneShadowMap = new(false);

    /// <summary>See <see cref="PipelineSettings.SoftShadowDistance"/>.</summary>
    public ScalingGroupValue<float> softShadowDistance = new(1000);

    /// <summary>See <see cref="PipelineSettings.CloudShadows"/>.</summary>
    public ScalingGroupValue<bool> cloudShadows = new(true);

    internal override void Apply(in ValueSource from, IQualitySettings settings)
    {
        var asset = settings.pipelineAsset;
        asset.ShadowDistance = from.Get<CKShadowsScalingGroup, float>(group => group.shadowDistance, asset.ShadowDistance);
        asset.Cascades = from.Get<CKShadowsScalingGroup, ShadowCascades>(group => group.shadowCascades, asset.Cascades);
        asset.ShadowDepthBias = from.Get<CKShadowsScalingGroup, float>(group => group.shadowDepthBias, asset.ShadowDepthBias);
        asset.ShadowNormalBias = from.Get<CKShadowsScalingGroup, float>(group => group.shadowNormalBias, asset.ShadowNormalBias);
        asset.OneShadowMap = from.Get<CKShadowsScalingGroup, bool>(group => group.oneShadowMap, asset.OneShadowMap);
        asset.SoftShadowDistance = from.Get<CKShadowsScalingGroup, float>(group => group.softShadowDistance, asset.SoftShadowDistance);
        asset.CloudShadows = from.Get<CKShadowsScalingGroup, bool>(group => group.cloudShadows, asset.CloudShadows);
        var casters = ShadowsManager.instance;
        casters.minimumHeightToCastShadow =
            from.Get<CKShadowsScalingGroup, float>(group => group.minimumHeightToCastShadows, casters.minimumHeightToCastShadow);
        if (asset.Renderers[0] is ClankersRendererData data)
        {
            data.disableBuiltInShadows = !from.Get<CKShadowsScalingGroup, bool>(group => group.shadowsEnabled, !data.disableBuiltInShadows);
            data.sofShadowsEnabled = from.Get<CKShadowsScalingGroup, bool>(group => group.softShadows, data.sofShadowsEnabled);
            data.hqSofShadowsEnabled = from.Get<CKShadowsScalingGroup, bool>(group => group.hqSoftShadows, data.hqSofShadowsEnabled);
        }
    }
}
