/*
 * Reads one figure of the match's client at each Update, chosen by the metric type given at
 * construction. The owner sets netSession, and null turns the samples to 0. Missed inputs come as
 * a running total and are turned into a count per call.
 */
using Zell.Halcyon.Net;
using Zell.Performance.PerformanceModule;

namespace Zell.Clankers.Tracking;

/// <summary>Measures the connection of a match; 0 while there is none.</summary>
public sealed class NetClientSessionRecorder(NetClientSessionRecorder.MetricType metricType) : IMetricRecorder
{
    private int previousTotalMissedInputs;

    /// <summary>
    /// The names also serve as metric names, and LevelPerformanceTestManager makes a recorder for
    /// each value, so a new value needs a case in Update, which otherwise throws once there is a
    /// client.
    /// </summary>
    public enum MetricType
    {
        PredictedTicksAheadOfServer = 0,
        RequiredPredictionTicksAheadOfServer = 1,
        InputSendSize = 2,
        AdjustedTimeScale = 3,
        EstimatedRtt = 4,
        DeviationRtt = 5,
        SnapshotRecvSize = 6,
        MissedInputsDelta = 7,
    }

    public IHcNetClientSession? netSession { get; set; }

    public float Update()
    {
        if (netSession?.Client is not { } client)
        {
            return 0;
        }

        return metricType switch
        {
            MetricType.PredictedTicksAheadOfServer => client.PredictedTicksAheadOfServer,
            MetricType.RequiredPredictionTicksAheadOfServer => client.RequiredPredictionTicksAheadOfServer,
            MetricType.InputSendSize => client.GetInputSendSize(),
            MetricType.AdjustedTimeScale => client.AdjustedTimeScale,
            MetricType.EstimatedRtt => client.GetClientAckData().EstimatedRtt,
            MetricType.DeviationRtt => client.GetClientAckData().DeviationRtt,
            MetricType.SnapshotRecvSize => client.GetSnapshotRecvSize(),
            MetricType.MissedInputsDelta => CountMissedInputs(client.TotalMissedInputs),
            _ => throw new ArgumentOutOfRangeException(nameof(metricType)),
        };
    }

    /// <summary>
    /// Totals of 3, 3 and 5 give 3, 0 and 2.
    /// </summary>
    private int CountMissedInputs(int total)
    {
        var missed = total - previousTotalMissedInputs;
        previousTotalMissedInputs = total;
        return missed;
    }
}
