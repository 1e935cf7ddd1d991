using System.Net;

namespace Zell.Clankers.Backend.Matches;

/// <summary>A player who looks for a match.</summary>
internal sealed class MatchTicket
{
    public string Id { get; } = Guid.NewGuid().ToString();

    /// <summary>Lets the player into the match.</summary>
    public Guid Token { get; } = Guid.NewGuid();

    public required long Player { get; init; }

    public required MatchKind Kind { get; init; }

    /// <summary>By which events of the same search are found.</summary>
    public required long Funnel { get; init; }

    /// <summary>Where the player reached the backend, and so reaches its matches.</summary>
    public required IPAddress ReachedAt { get; init; }

    /// <summary>Whose line the player uses.</summary>
    public required IPAddress Home { get; init; }

    /// <summary>The player didn't come to the last match that was started for him.</summary>
    public bool StayedAway { get; init; }

    public long Created { get; } = Environment.TickCount64;

    public long LastAsked { get; set; } = Environment.TickCount64;

    /// <summary>A server is being started for it.</summary>
    public bool IsPlaced { get; set; }

    public Assignment? Assignment { get; set; }
}

/// <summary>How a search ended: with a server, or with the reason why there is none.</summary>
internal sealed record Assignment(string? Connection, string? Error = null, string? Properties = null);
