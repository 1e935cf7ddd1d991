namespace Orvane.Core;

/// <summary>Where things lie on this machine.</summary>
public sealed class FolderConfiguration : BaseGameConfig
{
    /// <summary>The folder of content from elsewhere, seen from the program's own folder.</summary>
    public string ContentFolder { get; set; } = "";
}
