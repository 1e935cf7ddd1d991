using Zell.Engine;

namespace Zell.Clankers.Matchmaking;

/// <summary>Asks for a ticket again and again until it is assigned.</summary>
public sealed class TicketStatusRequest
{
    public const float PollingTimeSeconds = 1.0f;

    private readonly IMatchmakingClient client;
    private readonly string ticketId;
    private readonly EventHandler<TicketStatusCompletionArgs> callback;
    private GetTicketOperation? operation;
    private bool cancelRequested;
    private float secondsToNextPoll = PollingTimeSeconds;

    public TicketStatusRequest(IMatchmakingClient client, string ticketId, EventHandler<TicketStatusCompletionArgs> callback)
    {
        (this.client, this.ticketId, this.callback) = (client, ticketId, callback);
        operation = client.GetTicket(ticketId);
    }

    public bool IsDone { get; private set; }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (IsDone || operation is not { IsDone: true })
        {
            return;
        }

        if (operation.StatusCode != 200)
        {
            Report(MatchmakingRequest.RequestState.ErrorRequest, operation.Ticket?.Assignment, operation.Message);
        }
        else if (operation.Ticket?.Assignment is { } assignment)
        {
            var failed = !string.IsNullOrEmpty(assignment.Error);
            Report(
                failed ? MatchmakingRequest.RequestState.ErrorAssignment : MatchmakingRequest.RequestState.AssignmentReceived,
                assignment,
                failed ? assignment.Error : operation.Message);
        }
        else
        {
            secondsToNextPoll -= Runtime.Current.Time.DeltaTime;
            if (secondsToNextPoll <= 0)
            {
                operation = client.GetTicket(ticketId);
                secondsToNextPoll = PollingTimeSeconds;
            }
        }
    }

    public void CancelRequest()
    {
        if (cancelRequested || IsDone)
        {
            return;
        }

        cancelRequested = true;
        client.DeleteTicket(ticketId);
        Report(MatchmakingRequest.RequestState.Canceled, null, "Canceled by user");
    }

    private void Report(MatchmakingRequest.RequestState state, TicketAssignment? assignment, string? error)
    {
        operation = null;
        IsDone = true;
        callback(this, new TicketStatusCompletionArgs(ticketId, state, assignment, error));
    }
}

public sealed record TicketStatusCompletionArgs(
    string? TicketId, MatchmakingRequest.RequestState State, TicketAssignment? Assignment, string? Error);
