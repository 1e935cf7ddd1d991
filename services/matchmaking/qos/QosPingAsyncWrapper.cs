using Orvane.Core;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>Measures how long packets to some servers take, beside the frames.</summary>
public sealed class QosPingAsyncWrapper(QosServer[] servers) : IDisposable
{
    private const string k_DefaultTitle = "MultiplayPingSample";
    private const int k_DefaultRequestsPerEndpoint = 10;
    private const int k_DefaultTimeoutMs = 5000;
    private const int k_DefaultQosResultHistory = 5;
    private const float k_DefaultWeightOfCurrentResult = 0.75f;

    private static readonly Log<QosPingAsyncWrapper> Log = new();

    private readonly CancellationTokenSource end = new();
    private Task<QosProbe.Result[]>? probe;
    private QosStats? statistics;
    private Action<List<QosResult>>? onCompletion;

    public bool IsDone { get; private set; }

    public List<QosResult> QosResults { get; } = [];

    /// <param name="requestsPerEndpoint">0 for the usual number.</param>
    /// <param name="timeoutMs">0 for the usual time.</param>
    public void Start(Action<List<QosResult>> onCompletion, int requestsPerEndpoint, int timeoutMs)
    {
        if (probe is not null)
        {
            Log.Warning("Attempted to call Start on a QosPingAsyncWrapper that has already been started");
            return;
        }

        this.onCompletion = onCompletion;
        var job = new QosProbe(servers, k_DefaultTitle)
        {
            RequestsPerEndpoint = requestsPerEndpoint == 0 ? k_DefaultRequestsPerEndpoint : requestsPerEndpoint,
            Timeout = TimeSpan.FromMilliseconds(timeoutMs == 0 ? k_DefaultTimeoutMs : timeoutMs),
        };
        probe = Task.Run(() => job.Run(end.Token));
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (IsDone || probe is not { IsCompleted: true })
        {
            return;
        }

        IsDone = true;
        if (probe.IsCompletedSuccessfully)
        {
            Take(probe.Result);
        }
        else
        {
            Log.Warning(probe.Exception?.InnerException?.Message ?? "The probe was broken off.");
        }

        onCompletion?.Invoke(QosResults);
    }

    public void Dispose() => end.Cancel();

    private void Take(QosProbe.Result[] results)
    {
        statistics ??= new QosStats(k_DefaultQosResultHistory, k_DefaultWeightOfCurrentResult);
        foreach (var (server, result) in servers.Zip(results))
        {
            statistics.AddResult(server.ToString(), result);
            if (result.ResponsesReceived != 0 && result.FcType != 0)
            {
                server.BackoffUntilUtc = DateTime.UtcNow.AddMinutes((result.FcUnits * 2) + 0.5);
                Log.Info($"{server}: Server applied flow control and will no longer respond until {server.BackoffUntilUtc}.");
            }
        }

        foreach (var server in servers)
        {
            if (statistics.TryGetWeightedAverage(server.ToString(), out var latency, out var loss))
            {
                QosResults.Add(new QosResult { Location = server.locationid, Region = server.regionid, Latency = (int)latency, PacketLoss = loss });
            }
        }
    }
}
