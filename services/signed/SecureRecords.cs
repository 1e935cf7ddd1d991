namespace Zell.Clankers.Services;

// The names of the fields are those of the JSON that goes over the line.

/// <summary>A match server says that it is there, and for whom.</summary>
public sealed class ClankersInitMatchRequestDto
{
    /// <summary>The players.</summary>
    public List<ClankersInitMatchRequestPlayerDto> P = [];
}

public sealed class ClankersInitMatchRequestPlayerDto
{
    /// <summary>Core user id.</summary>
    public long Id;

    /// <summary>Funnel id.</summary>
    public long FId;
}

public sealed class ClankersInitMatchResponseDto
{
    public long MatchId;
}

/// <summary>How a match went.</summary>
public sealed class ClankersPostMatchResultsRequestDto
{
    /// <summary>The match.</summary>
    public long MId;

    /// <summary>The server's time, in seconds since 1970.</summary>
    public long CTS;

    public List<ClankersPostMatchResultsPlayerDto> P = [];
}

public sealed class ClankersPostMatchResultsPlayerDto
{
    /// <summary>Core user id.</summary>
    public long Id;

    public string? Team;

    /// <summary>Won.</summary>
    public bool IsW;

    /// <summary>Lost.</summary>
    public bool IsL;

    /// <summary>Neither.</summary>
    public bool IsD;

    public bool IsMVP;

    public List<long> V = [];

    /// <summary>A <see cref="PlayerEnd"/>.</summary>
    public int EmpSt;
}

/// <summary>How a match ended for one of those whom the backend had sent.</summary>
public enum PlayerEnd
{
    NeverJoined = 0,
    LeftEarly = 1,
    Finished = 2,
}

/// <summary>A player has arrived at the server.</summary>
public sealed class CK_MT_DGS_StartRequestDto
{
    public long CoreUserId;
    public long ClientTimeSeconds;
    public long FunnelId;
    public long MatchId;
    public string? Properties;
}

/// <summary>The match has begun for a player.</summary>
public sealed class CK_MT_DGS_GameStartRequestDto
{
    public long CoreUserId;
    public long ClientTimeSeconds;
    public long FunnelId;
    public long MatchId;
    public string? TeamId;
}
