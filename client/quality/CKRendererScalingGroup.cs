using Zell.Clankers.Rendering;

namespace Zell.Clankers.Quality;

/// <summary>How often far shadows are drawn, and whether the wind blows.</summary>
public sealed class CKRendererScalingGroup : ScalingGroup
{
    public ScalingGroupValue<bool> interleavedShadowCascadesUpdate = new(false);

    public ScalingGroupValue<int> firstCascadeRefreshRate = new(1);

    public ScalingGroupValue<int> secondCascadeRefreshRate = new(1);

    public ScalingGroupValue<int> thirdCascadeRefreshRate = new(2);

    public ScalingGroupValue<int> fourthCascadeRefreshRate = new(3);

    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<bool> lensFlareEnabled = new(true);

    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<bool> windEnabled = new(true);

    internal override void Apply(in ValueSource from, IQualitySettings settings)
    {
        var flares = LensFlareManager.instance;
        flares.LensFlareEnabled = from.Get<CKRendererScalingGroup, bool>(group => group.lensFlareEnabled, flares.LensFlareEnabled);
        if (settings.pipelineAsset.Renderers[0] is not ClankersRendererData data)
        {
            return;
        }

        var rates = data.shadowCascadesRefreshRate;
        data.interleavedShadowCascadesUpdate = from.Get<CKRendererScalingGroup, bool>(
            group => group.interleavedShadowCascadesUpdate, data.interleavedShadowCascadesUpdate);
        rates[0] = from.Get<CKRendererScalingGroup, int>(group => group.firstCascadeRefreshRate, rates[0]);
        rates[1] = from.Get<CKRendererScalingGroup, int>(group => group.secondCascadeRefreshRate, rates[1]);
        rates[2] = from.Get<CKRendererScalingGroup, int>(group => group.thirdCascadeRefreshRate, rates[2]);
        rates[3] = from.Get<CKRendererScalingGroup, int>(group => group.fourthCascadeRefreshRate, rates[3]);
    }

    internal override void Apply(in ValueSource from, VolumeProfile volume)
    {
        if (volume.Find<WindComponent>() is { } wind)
        {
            wind.Active = from.Get<CKRendererScalingGroup, bool>(group => group.windEnabled, true);
        }
    }
}
