using System.Net;

namespace Zell.Clankers.Backend.Matches;

/// <summary>A match that has got one of the places, until its server ends.</summary>
internal sealed class PlacedMatch(IReadOnlyList<MatchTicket> tickets)
{
    private readonly HashSet<long> players = [.. tickets.Select(ticket => ticket.Player)];
    private readonly TaskCompletionSource abandoned = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public IReadOnlyList<MatchTicket> Tickets => tickets;

    /// <summary>Where all its players are at home; none if they come from several homes.</summary>
    public IPAddress? Home { get; } = tickets.All(ticket => ticket.Home.Equals(tickets[0].Home)) ? tickets[0].Home : null;

    /// <summary>Done when all its players have left for good.</summary>
    public Task Abandoned => abandoned.Task;

    /// <summary>Takes note that a player won't come back. Who only lost his line may.</summary>
    public void Leave(long player)
    {
        if (players.Remove(player) && players.Count == 0)
        {
            abandoned.SetResult();
        }
    }
}
