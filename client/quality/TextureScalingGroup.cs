namespace Zell.Clankers.Quality;

public enum AnisotropicFiltering
{
    Disable = 0,
    Enable = 1,
    ForceEnable = 2,
}

/// <summary>How often textures are halved.</summary>
public enum TextureQuality
{
    FullRes = 0,
    HalfRes = 1,
    QuarterRes = 2,
    Eighth = 3,
}

/// <summary>More halving is less.</summary>
[System.Text.Json.Serialization.JsonConverter(typeof(ScalingGroupValueConverter))]
public sealed class TextureQualityScalingGroupValue(TextureQuality value) : ScalingGroupValue<TextureQuality>(value)
{
    protected override TextureQuality Lower(TextureQuality one, TextureQuality other) => one > other ? one : other;
}

/// <summary>Kept with a profile and shown, but nothing listens: things are painted without textures.</summary>
public sealed class TextureScalingGroup : ScalingGroup
{
    [GPUActionGroupValue]
    public ScalingGroupValue<AnisotropicFiltering> anisotropicFiltering = new(AnisotropicFiltering.Enable);

    [GPUActionGroupValue]
    public TextureQualityScalingGroupValue textureQuality = new(TextureQuality.FullRes);
}
