namespace Orvane.Core;

/// <summary>Which content the program has besides its own.</summary>
public sealed class ContentConfiguration : BaseGameConfig
{
    /// <summary>
    /// The paths or web addresses of further catalogs. In them {Server} stands for <see cref="ServerConfiguration.ContentAddress"/>
    /// and {Folder} for <see cref="FolderConfiguration.ContentFolder"/>.
    /// </summary>
    public List<string> Catalogs { get; set; } = [];
}
