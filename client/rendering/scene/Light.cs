using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

public enum LightKind
{
    /// <summary>From one direction everywhere, as the sun: along the object's forward axis.</summary>
    Directional,

    /// <summary>From a point to all sides.</summary>
    Point,
}

/// <summary>A source of light. The brightest directional one is the main light, which casts the shadows.</summary>
public sealed class Light : Behaviour
{
    public LightKind Kind { get; set; }

    /// <summary>Linear; may go beyond 1.</summary>
    public Vector3 Colour { get; set; } = Vector3.One;

    public float Intensity { get; set; } = 1;

    /// <summary>How far a point of light reaches.</summary>
    public float Range { get; set; } = 10;

    /// <summary>Counts for the main light; others never cast any.</summary>
    public bool CastsShadows { get; set; } = true;

    /// <summary>How dark its shadows are, 0 to 1.</summary>
    public float ShadowStrength { get; set; } = 1;

    public Vector3 FinalColour => Colour * Intensity;

    protected override void OnEnable() => RenderWorld.Current.Add(this);

    protected override void OnDisable() => RenderWorld.Current.Remove(this);
}
