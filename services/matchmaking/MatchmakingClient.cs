using System.Diagnostics;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Zell.Engine;
using Zell.Engine.Web;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Clankers.Matchmaking;

/// <summary>What the matchmaker says of a ticket.</summary>
public sealed class Ticket
{
    /// <summary>None as long as the search goes on.</summary>
    public TicketAssignment? Assignment;
}

public sealed class TicketAssignment
{
    /// <summary>Address and port of the server.</summary>
    public string? Connection;

    /// <summary>Why there is no server.</summary>
    public string? Error;

    public string? Properties;
}

/// <summary>The matchmaker, as those see it who hold a ticket.</summary>
public interface IMatchmakingClient
{
    GetTicketOperation GetTicket(string ticketId);

    /// <summary>Gives a ticket back; nobody waits for it.</summary>
    void DeleteTicket(string ticketId);
}

/// <summary>A question about a ticket, and later its answer.</summary>
public sealed class GetTicketOperation(Task<GetTicketOperation.Answer> answer)
{
    public bool IsDone => answer.IsCompleted;

    /// <summary>Of the web; 0 if nobody answered.</summary>
    public int StatusCode => answer.Result.StatusCode;

    public Ticket? Ticket => answer.Result.Ticket;

    /// <summary>What went wrong.</summary>
    public string? Message => answer.Result.Message;

    public sealed record Answer(int StatusCode, Ticket? Ticket, string? Message);
}

/// <summary>Asks a matchmaker in the web.</summary>
/// <param name="sessionKey">Proves whose tickets they are; asked on the thread of the caller.</param>
public sealed class MatchmakingClient(string address, Func<string?> sessionKey) : IMatchmakingClient
{
    // A backend that starts again is back before the player notices anything.
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.5);

    private readonly WebClient web = Runtime.Current.Web;
    private readonly string tickets = address.TrimEnd('/') + "/tickets/";

    public GetTicketOperation GetTicket(string ticketId) => new(Ask(ticketId, sessionKey()));

    public async void DeleteTicket(string ticketId)
    {
        try
        {
            await Send(HttpMethod.Delete, ticketId, sessionKey(), Patience).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is HttpRequestException or TimeoutException or OperationCanceledException)
        {
            // A ticket that nobody asks for goes by itself.
        }
    }

    private async Task<GetTicketOperation.Answer> Ask(string ticketId, string? key)
    {
        // A machine that was asleep meanwhile wakes up after the time is over.
        for (var asked = Stopwatch.StartNew(); asked.Elapsed < Patience; await Task.Delay(Pause).ConfigureAwait(false))
        {
            try
            {
                var answer = await Send(HttpMethod.Get, ticketId, key, Patience - asked.Elapsed).ConfigureAwait(false);
                return Read(answer);
            }
            catch (Exception exception) when (exception is HttpRequestException or TimeoutException)
            {
                // The next try may find it again.
            }
            catch (OperationCanceledException)
            {
                return new GetTicketOperation.Answer(0, null, "The program ends.");
            }
        }

        return new GetTicketOperation.Answer(0, null, "The matchmaker can't be reached.");
    }

    private static GetTicketOperation.Answer Read(WebAnswer answer)
    {
        var status = (int)answer.Status;
        if (status != 200)
        {
            return new GetTicketOperation.Answer(status, null, status == 404 ? "The matchmaker knows the ticket no more." : $"The matchmaker answered {status}.");
        }

        try
        {
            return new GetTicketOperation.Answer(status, JsonSerializer.Deserialize<Ticket>(Encoding.UTF8.GetString(answer.Body)), null);
        }
        catch (JsonException)
        {
            return new GetTicketOperation.Answer(0, null, "The matchmaker isn't understood.");
        }
    }

    private async Task<WebAnswer> Send(HttpMethod method, string ticketId, string? key, TimeSpan limit)
    {
        using var request = new HttpRequestMessage(method, tickets + Uri.EscapeDataString(ticketId));
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", key);
        return await web.Send(request, limit).ConfigureAwait(false);
    }
}
