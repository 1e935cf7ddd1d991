/*
 * Carries a build's names, version, commit and id as strings in a data asset, with defaults until
 * they are set.
 */
using Zell.Engine.Content;

namespace Zell.Debugging;

/// <summary>What a build says of itself.</summary>
public sealed class BuildInfo : DataAsset
{
    public string game_name { get; set; } = "";

    public string game_version { get; set; } = "";

    public string commit_hash { get; set; } = "COMMIT_HASH";

    public string build_name { get; set; } = "BUILD_NAME";

    public string build_id { get; set; } = "BUILD_ID";
}
