using System.Net;

namespace Zell.Clankers.Backend.Matches;

/// <summary>A match that has got one of the places, until its server ends.</summary>
internal sealed class PlacedMatch(IReadOnlyList<MatchTicket> tickets)
{
    private readonly HashSet<long> players = [.. tickets.Select(ticket => ticket.Player)];
    private readonly TaskCompletionSource abandoned = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public IReadOnlyList<MatchTicket> Tickets => tickets;

    /// <summary>How much of it a home has, from 0 to 1.</summary>
    public double PartOf(IPAddress home) => tickets.Count(ticket => ticket.Home.Equals(home)) / (double)tickets.Count;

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
