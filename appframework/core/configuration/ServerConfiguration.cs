namespace Orvane.Core;

/// <summary>Where the servers of the environment are.</summary>
public sealed class ServerConfiguration : BaseGameConfig
{
    private const string PlayersEnvironment = "LIVE";

    /// <summary>Lies beside a program that was published, and nowhere else.</summary>
    private const string SignOfPublishing = "published";

    /// <summary>Whoever plays a published program is no developer, unless its file says so.</summary>
    public ServerConfiguration() =>
        Environment = File.Exists(Path.Combine(AppContext.BaseDirectory, SignOfPublishing)) ? PlayersEnvironment : "";

    /// <summary>Whether players are here, who have no use for what developers see and press.</summary>
    public static bool IsAmongPlayers =>
        ConfigurationProvider.Instance?.GetConfiguration<ServerConfiguration>()?.Environment == PlayersEnvironment;

    /// <summary>The web address below which content lies.</summary>
    public string ContentAddress { get; set; } = "";
}
