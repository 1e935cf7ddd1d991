namespace Zell.Clankers.Matches;

/// <summary>What a server knows of the match that it is to play.</summary>
public sealed class DedicatedServerConfiguration
{
    public string ServerName { get; set; } = "CK Server";

    public bool RequiresBackfill { get; set; }

    /// <summary>Without anything else said, bots play with whoever comes.</summary>
    public MultiplayerServerSessionState.Configuration ServerConfig { get; set; } = new()
    {
        BotRules = MultiplayerServerSessionState.BotSpawnRules.FillWithBotsOnClientConnect,
    };
}
