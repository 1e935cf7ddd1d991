using System.Net;
using System.Text.Json;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Services;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Puts players who look for a match together, and has a server started for them.</summary>
internal sealed class Matchmaker(MatchServers servers, MatchRecords matches, IConfiguration configuration, ILogger<Matchmaker> log) : BackgroundService
{
    private const int ForgottenAfter = 10_000;

    private readonly Lock changing = new();
    private readonly Dictionary<string, MatchTicket> tickets = [];
    private readonly int waitMilliseconds = (int)(configuration.GetValue("Matchmaker:WaitSeconds", 10.0) * 1000);

    /// <summary>A new ticket for the player, in place of an old one.</summary>
    public ClankersRequestMatchResponseDto RequestMatch(Caller caller, ClankersRequestMatchRequestDto request)
    {
        var ticket = new MatchTicket
        {
            Player = caller.Player,
            Kind = MatchKind.Of(request.MatchAttributes),
            Funnel = FunnelOf(request.PlayerProperties?.CustomProperties),
            ReachedAt = caller.Request.Connection.LocalIpAddress ?? IPAddress.Loopback,
            StayedAway = matches.StayedAway(caller.Player),
        };
        lock (changing)
        {
            foreach (var old in tickets.Values.Where(old => old.Player == caller.Player).ToList())
            {
                tickets.Remove(old.Id);
            }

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
            foreach (var group in FindGroups())
            {
                _ = Place(group);
            }
        }
    }

    /// <summary>Takes those who can begin now: a full match, or all who are there once the first has waited long enough.</summary>
    private List<List<MatchTicket>> FindGroups()
    {
        var now = Environment.TickCount64;
        var groups = new List<List<MatchTicket>>();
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
            foreach (var group in ready.TakeWhile(_ => servers.TryReserve()))
            {
                Array.ForEach(group, ticket => ticket.IsPlaced = true);
                groups.Add([.. group]);
            }
        }

        return groups;
    }

    private bool CanBegin(MatchTicket[] group, long now) =>
        group.Length == group[0].Kind.Wanted || (group[0].Kind.Mode == MatchKind.Six && now - group.Min(ticket => ticket.Created) >= waitMilliseconds);

    private async Task Place(List<MatchTicket> group)
    {
        MatchServer? server = null;
        try
        {
            server = await servers.Start(group);
        }
        catch (Exception exception)
        {
            log.LogError(exception, "No match could be started.");
        }

        lock (changing)
        {
            foreach (var ticket in group)
            {
                ticket.Assignment = server is null ? new Assignment(null, "No server could be started.") : new Assignment(server.AddressFor(ticket));
            }

            // Nobody is left who would come.
            if (!group.Exists(ticket => tickets.ContainsKey(ticket.Id)))
            {
                server?.Stop();
            }
        }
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
