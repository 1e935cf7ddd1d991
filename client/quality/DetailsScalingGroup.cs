using Zell.Clankers.Rendering;

namespace Zell.Clankers.Quality;

public sealed class DetailsScalingGroup : ScalingGroup
{
    /// <summary>How many of the puffs and sparks of an effect there are.</summary>
    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<float> MaximumParticlesMultiplier = new(1);

    /// <summary>Whether what is marked as <see cref="SmallDetail"/> is there.</summary>
    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<bool> ShowSmallDetails = new(true);

    internal override void Apply(in ValueSource from, IQualitySettings settings)
    {
        var details = DetailsManager.instance;
        details.smallDetailsVisible = from.Get<DetailsScalingGroup, bool>(group => group.ShowSmallDetails, details.smallDetailsVisible);
        details.maxParticlesMultiplier =
            from.Get<DetailsScalingGroup, float>(group => group.MaximumParticlesMultiplier, details.maxParticlesMultiplier);
    }
}
