using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;
using Orvane.Core;
using Zell.Clankers.Matchmaking.Qos;
using Zell.Engine;

namespace Zell.Clankers.Matchmaking;

/// <param name="Attributes">By which players are put together.</param>
/// <param name="Properties">JSON texts as UTF-8.</param>
public sealed record CreateTicketRequest(IReadOnlyDictionary<string, double> Attributes, Dictionary<string, byte[]> Properties);

/// <summary>Gets one ticket.</summary>
public sealed class TicketCreationRequest : MatchmakingRequest, IDisposable
{
    private const string QosTicketInfoKey = "qosticketinfo";

    private readonly CreateTicketRequest request;
    private readonly ExternalMatchmakingClient client;

    public TicketCreationRequest(CreateTicketRequest? request, ITicketCreationProvider? ticketCreationProvider)
    {
        this.request = request ?? throw new ArgumentException($"{Prefix}request must be a non-null, valid CreateTicketRequest object");
        client = new ExternalMatchmakingClient(
            ticketCreationProvider ?? throw new ArgumentException($"{Prefix}Matchmaking client must not be null"));
        if (!request.Properties.ContainsKey(QosTicketInfoKey) && QosConnector.Instance.Execute() is { QosResults.Count: > 0 } latencies)
        {
            request.Properties.Add(QosTicketInfoKey, Encoding.UTF8.GetBytes(JsonSerializer.Serialize(latencies)));
        }

        State = RequestState.NotStarted;
    }

    public event EventHandler<TicketCreationCompletionArgs>? Completed;

    public RequestState State { get; private set; }

    public string? TicketId { get; private set; }

    /// <summary>Lets the player into the match. A secret.</summary>
    public string? PlayerMatchToken { get; private set; }

    public bool IsDone { get; private set; }

    public string? ErrorString { get; private set; }

    private string Prefix => "[TicketCreationRequest]" + (string.IsNullOrEmpty(TicketId) ? " " : $"[{TicketId}] ");

    public override IEnumerator SendRequest()
    {
        EnsureMainThread();
        if (State != RequestState.NotStarted)
        {
            throw new InvalidOperationException($"{Prefix}Trying to call {nameof(SendRequest)} in an invalid state ({State})");
        }

        try
        {
            client.CreateTicket(request, OnResponse, error => Fail(error.Message));
        }
        catch (Exception exception)
        {
            Fail($"Error starting matchmaking: {exception.Message}");
            throw;
        }

        // A provider may refuse at once.
        if (!IsDone)
        {
            State = RequestState.Creating;
        }

        return WaitForEnd();
    }

    public override void Update() => EnsureMainThread();

    public void Dispose()
    {
    }

    private void OnResponse(CreateTicketResponse? response)
    {
        if (string.IsNullOrEmpty(response?.Id))
        {
            Fail(response is null ? "Error creating matchmaking ticket." : "Error creating matchmaking ticket. Id not set.");
            return;
        }

        (TicketId, PlayerMatchToken) = (response.Id, response.PlayerMatchToken);
        SetTerminalState(State);
    }

    private void Fail(string? error)
    {
        if (!IsDone)
        {
            ErrorString = error;
            SetTerminalState(RequestState.ErrorRequest);
        }
    }

    private void SetTerminalState(RequestState state)
    {
        if (IsDone)
        {
            throw new InvalidOperationException($"{Prefix}SetTerminalState called more than once");
        }

        if (state is not (RequestState.Disposed or RequestState.Canceled or RequestState.ErrorAssignment or RequestState.ErrorRequest
            or RequestState.TimedOut or RequestState.Creating))
        {
            throw new InvalidOperationException($"{Prefix}Trying to call {nameof(SetTerminalState)} in an invalid state ({state})");
        }

        State = state;
        IsDone = true;
        Completed?.Invoke(this, new TicketCreationCompletionArgs(TicketId, PlayerMatchToken, State, ErrorString));
    }

    private IEnumerator WaitForEnd()
    {
        while (!IsDone)
        {
            Update();
            yield return null;
        }
    }

    /// <summary>The thread that an engine runs on is the main one.</summary>
    private static void EnsureMainThread([CallerMemberName] string member = "")
    {
        if (!Runtime.IsRunning)
        {
            throw new InvalidOperationException($"[TicketCreationRequest] {member} must be called from the main thread.");
        }
    }

    /// <param name="PlayerMatchToken">A secret.</param>
    public sealed record TicketCreationCompletionArgs(string? TicketId, string? PlayerMatchToken, RequestState State, string? Error)
    {
        public override string ToString() => $"ticket {TicketId}: {State} {Error}";
    }
}

/// <summary>Hands requests on to whoever makes tickets.</summary>
public sealed class ExternalMatchmakingClient(ITicketCreationProvider provider)
{
    public void CreateTicket(CreateTicketRequest request, Action<CreateTicketResponse> onResponse, Action<CreateTicketError> onError) =>
        provider.CreateTicket(request.Attributes, request.Properties, onResponse, onError);
}
