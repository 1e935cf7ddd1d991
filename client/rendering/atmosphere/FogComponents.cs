using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Haze that grows with distance.</summary>
public class FogPrimaryComponent : VolumeComponent
{
    public ColourParameter Color = new(Vector4.One);

    /// <summary>Up to here the air is clear.</summary>
    public FloatParameter Start = new(0, 0);

    /// <summary>From here on there is little else than haze.</summary>
    public FloatParameter End = new(0, 0);
}

/// <summary>A second haze, of another colour and reach.</summary>
public sealed class FogSecondaryComponent : FogPrimaryComponent;

/// <summary>Haze that lies in the depth.</summary>
public sealed class VerticalFogComponent : VolumeComponent
{
    /// <summary>As on the screen, not linear.</summary>
    public ColourParameter Color = new(Vector4.One);

    /// <summary>Above this height the air is clear.</summary>
    public FloatParameter StartHeight = new(0);

    public FloatParameter EndHeight = new(0);
}
