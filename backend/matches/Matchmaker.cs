using System.Net;
using System.Text.Json;
using Orvane.Core;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Engine.Transport;
using JsonSerializer = System.Text.Json.JsonSerializer;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Puts players who look for a match together, and has a server started for them.</summary>
internal sealed class Matchmaker(MatchServers servers, MatchRecords matches, IConfiguration configuration, ILogger<Matchmaker> log) : BackgroundService
{
    private const int ForgottenAfter = 10_000;

    // A server whose players have gone reports that, and ends by itself.
    private static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(10);

    private readonly Lock changing = new();
    private readonly Dictionary<string, MatchTicket> tickets = [];
    private readonly List<PlacedMatch> placed = [];
    private readonly bool startsThisVersion = string.IsNullOrEmpty(configuration["Servers:Command"]);
    private readonly int waitMilliseconds = (int)(configuration.GetValue("Matchmaker:WaitSeconds", 10.0) * 1000);

    /// <summary>A new ticket for the player, in place of an old one. Whoever asks for it won't come back to his last match.</summary>
    /// <exception cref="RpcException">There are no matches for this player's game.</exception>
    public ClankersRequestMatchResponseDto RequestMatch(Caller caller, ClankersRequestMatchRequestDto request)
    {
        var kind = MatchKind.Of(request.MatchAttributes);
        if (startsThisVersion && kind.Version != ProgramVersion.Numbers)
        {
            throw RpcException.Invalid(OtherVersion.Reason);
        }

        var ticket = new MatchTicket
        {
            Player = caller.Player,
            Kind = kind,
            Funnel = FunnelOf(request.PlayerProperties?.CustomProperties),
            ReachedAt = caller.Request.Connection.LocalIpAddress ?? IPAddress.Loopback,
            Home = Household.Of(caller.Request.Connection.RemoteIpAddress),
            StayedAway = matches.StayedAway(caller.Player),
        };
        lock (changing)
        {
            foreach (var old in tickets.Values.Where(old => old.Player == caller.Player).ToList())
            {
                tickets.Remove(old.Id);
            }

            placed.ForEach(match => match.Leave(caller.Player));
            tickets.Add(ticket.Id, ticket);
        }

        return new ClankersRequestMatchResponseDto { TicketId = ticket.Id, Token = ticket.Kind.IsForDevelopers ? "" : ticket.Token.ToString() };
    }

    /// <summary>The player's ticket; none if it is gone, or another's.</summary>
    public MatchTicket? Ask(string id, long player)
    {
        lock (changing)
        {
            if (tickets.GetValueOrDefault(id) is not { } ticket || ticket.Player != player)
            {
                return null;
            }

            ticket.LastAsked = Environment.TickCount64;
            return ticket;
        }
    }

    public bool Delete(string id, long player)
    {
        lock (changing)
        {
            return tickets.GetValueOrDefault(id)?.Player == player && tickets.Remove(id);
        }
    }

    protected override async Task ExecuteAsync(CancellationToken stoppingToken)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromMilliseconds(200));
        while (await timer.WaitForNextTickAsync(stoppingToken))
        {
            foreach (var match in FindMatches())
            {
                _ = Run(match);
            }
        }
    }

    /// <summary>Takes those who can begin now: a full match, or all who are there once the first has waited long enough.</summary>
    private List<PlacedMatch> FindMatches()
    {
        var now = Environment.TickCount64;
        var found = new List<PlacedMatch>();
        lock (changing)
        {
            foreach (var forgotten in tickets.Values.Where(ticket => now - ticket.LastAsked > ForgottenAfter).ToList())
            {
                tickets.Remove(forgotten.Id);
            }

            // Where places are scarce, they go to those who will use them.
            var ready = tickets.Values.Where(ticket => !ticket.IsPlaced).OrderBy(ticket => ticket.StayedAway).ThenBy(ticket => ticket.Created)
                .GroupBy(ticket => ticket.Kind)
                .SelectMany(alike => alike.Chunk(alike.Key.Wanted))
                .Where(group => CanBegin(group, now))
                .OrderBy(group => group[0].Kind.IsForDevelopers).ThenBy(group => group[0].StayedAway).ThenBy(group => group[0].Created);
            foreach (var match in ready.Select(group => new PlacedMatch(group)).Where(match => !MustWait(match)).TakeWhile(_ => servers.TryReserve()))
            {
                foreach (var ticket in match.Tickets)
                {
                    ticket.IsPlaced = true;
                }

                placed.Add(match);
                found.Add(match);
            }
        }

        return found;
    }

    /// <summary>Whether all homes of a match have their share of the places already, and others wait for theirs, or may soon.</summary>
    private bool MustWait(PlacedMatch next) =>
        next.Tickets.All(HasShare)
        && (servers.IsNearlyFull || tickets.Values.Any(ticket => !ticket.IsPlaced && !ticket.Kind.NeedsAll && !HasShare(ticket)));

    private bool HasShare(MatchTicket ticket) => placed.Sum(match => match.PartOf(ticket.Home)) >= servers.ShareOfOne;

    private bool CanBegin(MatchTicket[] group, long now) =>
        group.Length == group[0].Kind.Wanted || (group[0].Kind.Mode == MatchKind.Six && now - group.Min(ticket => ticket.Created) >= waitMilliseconds);

    /// <summary>Sees a match through, from the start of its server to the end.</summary>
    private async Task Run(PlacedMatch match)
    {
        try
        {
            if (await Start(match) is { } server)
            {
                await Task.WhenAny(server.End, match.Abandoned);
                do
                {
                    await Task.WhenAny(server.End, Task.Delay(TimeToEnd));
                }
                while (!server.End.IsCompleted && matches.IsOwed(server.Match));

                if (!server.End.IsCompleted)
                {
                    server.Stop();
                }
            }
        }
        finally
        {
            lock (changing)
            {
                placed.Remove(match);
            }
        }
    }

    private async Task<MatchServer?> Start(PlacedMatch match)
    {
        MatchServer? server = null;
        try
        {
            server = await servers.Start(match.Tickets);
        }
        catch (Exception exception)
        {
            log.LogError(exception, "No match could be started.");
        }

        lock (changing)
        {
            foreach (var ticket in match.Tickets)
            {
                ticket.Assignment = server is null ? new Assignment(null, "No server could be started.") : new Assignment(server.AddressFor(ticket));
            }

            // Nobody is left who would come.
            if (!match.Tickets.Any(ticket => tickets.ContainsKey(ticket.Id)))
            {
                server?.Stop();
            }
        }

        return server;
    }

    private static long FunnelOf(string? customProperties)
    {
        try
        {
            return customProperties is { Length: > 0 and < 4096 }
                ? JsonSerializer.Deserialize<PlayerProperties>(customProperties, RpcMethods.Json)?.PlayerFunnelId ?? 0
                : 0;
        }
        catch (JsonException)
        {
            throw RpcException.Invalid("The custom properties can't be read.");
        }
    }

    private sealed class PlayerProperties
    {
        public long PlayerFunnelId { get; init; }
    }
}
