namespace Zell.Clankers.Services;

// The names of the fields are those of the JSON that goes over the line.

public sealed class ClankersRequestMatchRequestDto
{
    public ClankersMatchAttributesDto? MatchAttributes;
    public ClankersPlayerPropertiesDto? PlayerProperties;
}

/// <summary>Players with the same ones meet.</summary>
public sealed class ClankersMatchAttributesDto
{
    public int GameVersionMajor;
    public int GameVersionMinor;
    public int GameVersionPatch;
    public int GameMode;
    public int Password;
}

public sealed class ClankersPlayerPropertiesDto
{
    /// <summary>JSON text.</summary>
    public string? CustomProperties;

    /// <summary>JSON text: how far the player is from the servers.</summary>
    public string? QosInfo;
}

public sealed class ClankersRequestMatchResponseDto
{
    public string? TicketId;

    /// <summary>Lets the player into the match. A secret.</summary>
    public string? Token;
}

public sealed class ClankersEndMatchResultsRequestDto
{
    /// <summary>The match.</summary>
    public long MId;
}

/// <summary>Won, lost or neither.</summary>
public sealed class ClankersEndMatchResultsDto
{
    public bool IsW;
    public bool IsL;
    public bool IsD;
}
