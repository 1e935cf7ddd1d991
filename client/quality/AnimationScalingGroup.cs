namespace Zell.Clankers.Quality;

/// <summary>How many joints may move one point of a figure.</summary>
public enum SkinWeights
{
    OneBone = 1,
    TwoBones = 2,
    FourBones = 4,
    Unlimited = 255,
}

/// <summary>Kept with a profile and shown, but nothing listens: the game's figures are of stiff parts.</summary>
public sealed class AnimationScalingGroup : ScalingGroup
{
    [CPUActionGroupValue]
    [GPUActionGroupValue]
    public ScalingGroupValue<SkinWeights> skinWeights = new(SkinWeights.FourBones);
}
