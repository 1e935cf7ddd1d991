/*
 * Takes one ticket through two requests, one after the other: a TicketCreationRequest, then a
 * TicketStatusRequest that follows the ticket until it is assigned, fails or is cancelled. Start
 * sends the first, and Update drives whichever is unfinished. OnTicketCreated starts the second
 * or, without a usable ticket, goes straight to OnTicketStatus, where both ways end and where
 * OnSuccess or OnError is called.
 */
using System.Text;
using Orvane.Core;

namespace Zell.Clankers.Matchmaking;

/// <summary>One ticket, from its making to its assignment.</summary>
public sealed class MatchmakingWrapper<T>(IMatchmakingClient client, ITicketCreationProvider ticketCreationProvider) : IDisposable
{
    private TicketCreationRequest? creation;
    private TicketStatusRequest? status;
    /// <summary>
    /// Comes with the ticket and is kept until the assignment, to be joined with the server's
    /// address for OnSuccess.
    /// </summary>
    private string? playerMatchToken;
    /// <summary>
    /// Lets the cancellation be passed on once, though the token stays set in later frames.
    /// </summary>
    private bool cancelRequested;

    public bool IsDone { get; private set; }

    /// <summary>The server that the ticket was assigned to.</summary>
    public string? Connection { get; private set; }

    public Action<string, MatchConnectionData>? OnSuccess { get; private set; }

    public Action<string?>? OnError { get; private set; }

    public CancellationToken CancellationToken { get; private set; }

    public void Start(
        IReadOnlyDictionary<string, double> ticketAttributes,
        T ticketProperties,
        Action<string, MatchConnectionData> onCompletion,
        Action<string?> onError,
        Action<TicketCreationRequest.TicketCreationCompletionArgs> onTicketCreated,
        CancellationToken cancellationToken)
    {
        if (creation is { IsDone: false })
        {
            throw new InvalidOperationException(
                "Cannot call Start twice on the same MatchmakingWrapper; it represents a single stateful operation.");
        }

        (OnSuccess, OnError, CancellationToken) = (onCompletion, onError, cancellationToken);
        var party = new PartyInfo();
        var properties = new Dictionary<string, byte[]>
        {
            ["partyinfo"] = Encoding.UTF8.GetBytes(party.ToJson()),
            ["customProperties"] = Encoding.UTF8.GetBytes(JsonSerializer.Serialize(ticketProperties)),
        };
        creation = new TicketCreationRequest(new CreateTicketRequest(ticketAttributes, properties), ticketCreationProvider);
        // Subscribed before sending, so that a quick completion is heard. The caller learns of the
        // ticket before its outcome; if creation fails, both onTicketCreated and onError are
        // called.
        creation.Completed += (_, args) =>
        {
            onTicketCreated(args);
            OnTicketCreated(args);
        };
        creation.SendRequest();
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        // A cancellation waits while the ticket is being made, as there is no status request yet
        // to cancel; an Update after creation passes it on.
        if (creation is { IsDone: false })
        {
            creation.Update();
            return;
        }

        if (status is not { IsDone: false } polled)
        {
            return;
        }

        if (CancellationToken.IsCancellationRequested && !cancelRequested)
        {
            cancelRequested = true;
            polled.CancelRequest();
        }

        // Runs after a cancellation too, since the outcome comes back through the callback given
        // to the status request.
        polled.Update();
    }

    public void Dispose() => creation?.Dispose();

    /// <summary>Gives the ticket back without telling anybody.</summary>
    internal void Abandon()
    {
        (OnSuccess, OnError) = (null, null);
        // The callbacks are gone by now, so an outcome reported from here reaches nobody.
        status?.CancelRequest();
    }

    private void OnTicketCreated(TicketCreationRequest.TicketCreationCompletionArgs args)
    {
        if (string.IsNullOrEmpty(args.TicketId) || args.State == MatchmakingRequest.RequestState.ErrorRequest)
        {
            // Turned into a status result so that a failed creation ends by the same path, with
            // IsDone, Dispose and OnError.
            OnTicketStatus(new TicketStatusCompletionArgs(args.TicketId, args.State, null, args.Error));
            return;
        }

        playerMatchToken = args.PlayerMatchToken;
        status = new TicketStatusRequest(client, args.TicketId, (_, result) => OnTicketStatus(result));
    }

    private void OnTicketStatus(TicketStatusCompletionArgs args)
    {
        Connection = args.Assignment?.Connection;
        // States without a case of their own become an error too: TimedOut gives "unhandled
        // matchmaking state TimedOut".
        var error = args.State switch
        {
            MatchmakingRequest.RequestState.AssignmentReceived => null,
            MatchmakingRequest.RequestState.Canceled => "Matchmaking cancelled",
            MatchmakingRequest.RequestState.ErrorRequest => args.Error,
            MatchmakingRequest.RequestState.ErrorAssignment => args.Assignment?.Error ?? "Unknown assignment error",
            _ => $"unhandled matchmaking state {args.State}",
        };

        // A cancelled ticket is gone, and an assigned one is the matchmaker's to end.
        if (!string.IsNullOrEmpty(args.TicketId) && args.State is not (MatchmakingRequest.RequestState.AssignmentReceived
            or MatchmakingRequest.RequestState.Canceled or MatchmakingRequest.RequestState.ErrorAssignment))
        {
            client.DeleteTicket(args.TicketId);
        }

        // Set before the callbacks, so that they find the wrapper finished.
        IsDone = true;
        Dispose();
        if (args.State == MatchmakingRequest.RequestState.AssignmentReceived)
        {
            OnSuccess?.Invoke(args.TicketId!, new MatchConnectionData(Connection, playerMatchToken));
        }
        else
        {
            OnError?.Invoke(error);
        }
    }

    /// <summary>Players who want to be together, and whom they avoid. Each plays alone so far.</summary>
    public sealed class PartyInfo
    {
        // What stands in the ticket.
        public string[] AvoidParties = [];
        public string Id = "";

        private readonly Guid id = Guid.NewGuid();
        private readonly HashSet<Guid> avoidParties = [];

        /// <summary>
        /// Copies the Guids into the public text fields just before serializing. With no parties to
        /// avoid, AvoidParties becomes an empty array.
        /// </summary>
        internal string ToJson()
        {
            Id = id.ToString();
            AvoidParties = [.. avoidParties.Select(party => party.ToString())];
            return JsonSerializer.Serialize(this);
        }
    }
}
