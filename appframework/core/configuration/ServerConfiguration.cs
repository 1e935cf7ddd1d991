namespace Orvane.Core;

/// <summary>Where the servers of the environment are.</summary>
public sealed class ServerConfiguration : BaseGameConfig
{
    /// <summary>The web address below which content lies.</summary>
    public string ContentAddress { get; set; } = "";
}
