using Zell.Engine.Content;

namespace Zell.Clankers.Rendering;

/// <summary>What post-processing works with.</summary>
public sealed class ClankersPostProcessData : DataAsset
{
    public ClankersShaderResources clankersShaders { get; set; } = new();

    /// <summary>Names of shaders.</summary>
    public sealed record ClankersShaderResources
    {
        /// <summary>Makes the final picture, with all that can be done pixel by pixel.</summary>
        public string uberPostPS { get; init; } = "develop";

        /// <summary>Finds what glows.</summary>
        public string bloomPS { get; init; } = "bright";
    }
}
