using System.Numerics;
using Zell.Engine.Content;

namespace Zell.Clankers.Rendering;

/// <summary>The sky, the light that comes from everywhere, and how the picture is developed. All colours are linear light.</summary>
public sealed class Surroundings : DataAsset
{
    /// <summary>The sky straight above.</summary>
    public Vector3 Zenith { get; set; } = new(0.019f, 0.401f, 1.735f);

    public Vector3 Sky { get; set; } = new(0.272f, 1.249f, 2.228f);

    public Vector3 Horizon { get; set; } = new(2.5f, 1.861f, 1.401f);

    /// <summary>What lies below the horizon.</summary>
    public Vector3 Depth { get; set; } = new(0.708f, 0.833f, 1.368f);

    /// <summary>How haze looks towards the sun.</summary>
    public Vector3 SunHaze { get; set; } = new(2.331f, 1.449f, 0.767f);

    /// <summary>Light from above in the shade.</summary>
    public Vector3 SkyLight { get; set; } = new(0.57f, 0.60f, 1.08f);

    /// <summary>Light that the ground throws back.</summary>
    public Vector3 GroundLight { get; set; } = new(0.60f, 0.38f, 0.46f);

    public float Exposure { get; set; } = 0.56f;

    public float Saturation { get; set; } = 1.12f;

    public float Contrast { get; set; } = 0.42f;
}
