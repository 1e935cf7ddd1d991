namespace Zell.Clankers.Rendering;

/// <summary>How leaves and pennants move.</summary>
public sealed class WindComponent : VolumeComponent
{
    public FloatParameter WindSpeed = new(0, 0);

    /// <summary>How far things sway, in metres.</summary>
    public FloatParameter WindAmount = new(0, 0);

    /// <summary>Waves to a metre.</summary>
    public FloatParameter WindWaveFrequency = new(0, 0);
}
