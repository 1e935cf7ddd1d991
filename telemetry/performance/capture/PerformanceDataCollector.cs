using System.Collections;
using Orvane.Core;
using Zell.Engine.Scenes;

namespace Zell.Performance.PerformanceModule;

/// <summary>Takes a sample of each metric after every frame, and cuts the time into captures.</summary>
public sealed class PerformanceDataCollector
{
    private const int MAXIMUM_CAPTURES = 1000;

    private readonly IStaticLifecycleHub hub = StaticLifecycleHub.GetInstance();
    private IReadOnlyList<PerformanceMetric> metricList = [];
    private CaptureResultsHelper resultsHelper = new([]);
    private Routine? periods;
    private bool isCapturing;
    private int skipedFrames;

    /// <param name="metrics">What is measured.</param>
    /// <param name="periodInSeconds">How long a capture is; 0 for one that ends with the measurement.</param>
    public void StartDataCapture(IReadOnlyList<PerformanceMetric> metrics, float periodInSeconds)
    {
        (metricList, skipedFrames, isCapturing) = (metrics, 0, true);
        resultsHelper = new CaptureResultsHelper(metrics);
        ResetMetrics();
        periods = periodInSeconds == 0 ? null : hub.StartStepRoutine(CaptureEvery(periodInSeconds));
        hub.LateUpdateSignal += TakeSamples;
    }

    public void StopDataCapture()
    {
        if (!isCapturing)
        {
            return;
        }

        isCapturing = false;
        hub.StopStepRoutine(periods);
        resultsHelper.TakeMetricsSnapshots();
        ResetMetrics();
        hub.LateUpdateSignal -= TakeSamples;
    }

    public List<MetricCapture> GetResults() => resultsHelper.metricsCaptures;

    /// <summary>The first frame has begun before the measurement, so it isn't recorded.</summary>
    private void TakeSamples()
    {
        for (var i = 0; i < metricList.Count; i++)
        {
            metricList[i].Update(dontRecordData: skipedFrames <= 0);
        }

        skipedFrames++;
    }

    private IEnumerator CaptureEvery(float seconds)
    {
        for (var id = 1; id <= MAXIMUM_CAPTURES; id++)
        {
            yield return new WaitSeconds(seconds);
            resultsHelper.TakeMetricsSnapshots();
            if (id < MAXIMUM_CAPTURES)
            {
                ResetMetrics();
            }
        }
    }

    private void ResetMetrics()
    {
        for (var i = 0; i < metricList.Count; i++)
        {
            metricList[i].Stats.Reset();
        }
    }
}
