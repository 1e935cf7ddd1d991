namespace Zell.Clankers.Matches;

/// <summary>What a ticket for a match tells of its player. The names are those of its JSON.</summary>
public sealed class ClientPlayerProperties
{
    public string PlayerName = "";
    public int PlayerSkill;
    public long PlayerFunnelId;

    public override string ToString() => $"PlayerProperties: name={PlayerName}, skill={PlayerSkill}, funnelId={PlayerFunnelId}";
}

/// <summary>What a server is told of one of its players.</summary>
public sealed class ServerPlayerProperties
{
    public string PlayerName = "";
    public int PlayerSkill;
    public long PlayerFunnelId;

    /// <summary>Lets the player in. A secret.</summary>
    public string Token = "";

    public long CoreUserId;

    public override string ToString() =>
        $"PlayerProperties: name={PlayerName}, skill={PlayerSkill}, funnelId={PlayerFunnelId}, coreUserId={CoreUserId}";
}
