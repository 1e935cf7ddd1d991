namespace Zell.Clankers.Rendering;

/// <summary>What a renderer may ask of the search for visible things.</summary>
public sealed class CullingParameters
{
    /// <summary>Also look for what casts shadows into the picture.</summary>
    public bool ShadowCasters { get; set; }

    public float ShadowDistance { get; set; }
}
