/*
 * Runs one search for a match at a time, in three stages that start one another from callbacks:
 * discovery of the servers, pinging them, and a MatchmakingWrapper that gets the ticket and its
 * assignment. Update must be called regularly to drive the last two. The outcome reaches Fail or
 * Complete, local functions of StartMatchmaking, which clear isUnderWay and tell the caller.
 * Cancelling sets a token that the stages look at.
 */
using Zell.Clankers.Matchmaking.Qos;

namespace Zell.Clankers.Matchmaking;

/// <summary>Finds a match: measures how far the servers are, gets a ticket, and waits until it is assigned.</summary>
/// <param name="fleetId">The servers that come into question.</param>
/// <param name="matchmakingServiceUrl">Where the matchmaker answers.</param>
/// <param name="sessionKey">Proves whose ticket it is.</param>
public sealed class MatchmakingManager<T>(string fleetId, string matchmakingServiceUrl, Func<string?> sessionKey)
{
    private CancellationTokenSource? cancellation;
    private QosPingAsyncWrapper? ping;
    private MatchmakingWrapper<T>? wrapper;
    private bool isUnderWay;

    public string FleetId { get; } = fleetId;

    public string MatchmakingServiceUrl { get; } = matchmakingServiceUrl;

    /// <inheritdoc cref="MatchmakingManagerBehaviour{T}.StartMatchmaking"/>
    public void StartMatchmaking(
        IReadOnlyDictionary<string, double> ticketAttributes,
        T ticketProperties,
        ITicketCreationProvider ticketCreationProvider,
        Action<string, MatchConnectionData> onCompletion,
        Action<string?> onError,
        Action<TicketCreationRequest.TicketCreationCompletionArgs> onTicketCreated)
    {
        if (MatchmakingServiceUrl.Length == 0)
        {
            onError("Invalid matchmaker URL");
            return;
        }

        // Refuses through the new caller's onError; the search under way keeps its own callbacks
        // and state.
        if (isUnderWay)
        {
            onError("Matchmaking request already in progress");
            return;
        }

        // Set before MeasureLatency, which can fail at once, as with an empty FleetId: Fail then
        // clears the flag, whereas setting it afterwards would block each further search.
        isUnderWay = true;
        cancellation = new CancellationTokenSource();
        QosConnector.Instance.Reset();
        MeasureLatency(cancellation.Token, Fail, () =>
        {
            wrapper = new MatchmakingWrapper<T>(new MatchmakingClient(MatchmakingServiceUrl, sessionKey), ticketCreationProvider);
            wrapper.Start(ticketAttributes, ticketProperties, Complete, Fail, onTicketCreated, cancellation.Token);
        });

        void Fail(string? error)
        {
            // Cleared before the callback, so that the caller may start a new search from within
            // it.
            isUnderWay = false;
            onError(error);
        }

        void Complete(string ticketId, MatchConnectionData match)
        {
            if (string.IsNullOrEmpty(match.ServerEndpoint))
            {
                Fail("No server connection information returned");
                return;
            }

            isUnderWay = false;
            onCompletion(ticketId, match);
        }
    }

    /// <summary>Ends the search. Its error callback says so in one of the next frames.</summary>
    public void CancelMatchmaking()
    {
        if (isUnderWay)
        {
            // Just sets the token. Discovery and ping look at it when their results come, the
            // wrapper in its Update.
            cancellation?.Cancel();
        }
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        ping?.Update();
        wrapper?.Update();
    }

    /// <summary>Ends the search when nobody is left to be told: others must not wait for this player.</summary>
    internal void Abandon()
    {
        // Cancels first: a discovery answer that comes later then starts no ping.
        CancelMatchmaking();
        ping?.Dispose();
        wrapper?.Abandon();
    }

    private void MeasureLatency(CancellationToken cancelled, Action<string?> onError, Action onMeasured)
    {
        if (FleetId.Length == 0)
        {
            onError("Qos Discovery Failed - Fleet ID was missing or invalid");
            return;
        }

        new QosDiscoveryAsyncWrapper(MatchmakingServiceUrl, sessionKey).Start(FleetId, 0, servers =>
        {
            if (cancelled.IsCancellationRequested)
            {
                onError("Qos Discovery Cancelled");
            }
            else if (servers.Length == 0)
            {
                onError($"Qos Discovery Failed - No servers found for {FleetId}");
            }
            else
            {
                Probe(servers, cancelled, onError, onMeasured);
            }
        });
    }

    private void Probe(QosServer[] servers, CancellationToken cancelled, Action<string?> onError, Action onMeasured)
    {
        // The local keeps hold of this wrapper for the Dispose below; the field is cleared first
        // and may by then belong to a new search started from onError.
        var probe = ping = new QosPingAsyncWrapper(servers);
        probe.Start(
            results =>
            {
                ping = null;
                if (cancelled.IsCancellationRequested)
                {
                    onError("Qos Ping Cancelled");
                }
                else if (results.Count == 0)
                {
                    onError($"Qos Pinging Failed - No valid results found for {FleetId}");
                }
                else
                {
                    // Registered before onMeasured, which starts the making of the ticket, so the
                    // results are in place by then.
                    QosConnector.Instance.RegisterProvider(() => results);
                    onMeasured();
                }

                probe.Dispose();
            },
            0,
            0);
    }
}
