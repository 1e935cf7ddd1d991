namespace Zell.Clankers.Matchmaking;

/// <summary>Gets a ticket for a match from whoever hands them out.</summary>
public interface ITicketCreationProvider
{
    /// <summary>Calls one of the callbacks, once. A success comes only after this call has returned.</summary>
    /// <param name="properties">JSON texts as UTF-8.</param>
    void CreateTicket(
        IReadOnlyDictionary<string, double> attributes,
        IReadOnlyDictionary<string, byte[]> properties,
        Action<CreateTicketResponse>? onResponse,
        Action<CreateTicketError>? onError);
}

/// <param name="Id">Of the ticket.</param>
/// <param name="PlayerMatchToken">Lets the player into the match. A secret.</param>
public sealed record CreateTicketResponse(string? Id, string? PlayerMatchToken)
{
    public override string ToString() => $"ticket {Id}";
}

public sealed record CreateTicketError(int ErrorCode, string? Message);

/// <summary>Where a match was found.</summary>
/// <param name="ServerEndpoint">Address and port, as in 127.0.0.1:5100.</param>
/// <param name="PlayerMatchToken">Lets the player in. A secret.</param>
public sealed record MatchConnectionData(string? ServerEndpoint, string? PlayerMatchToken)
{
    public override string ToString() => $"match at {ServerEndpoint}";
}
