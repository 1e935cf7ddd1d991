namespace Zell.Performance.PerformanceModule;

/// <summary>Runs one measurement at a time and keeps the results of the last.</summary>
public sealed class PerformanceRecorder(PerformanceModuleConfig moduleConfig)
{
    private PerformanceDataCollector? collector;
    private List<MetricCapture>? results;

    public bool IsRecording => collector is not null;

    public void StartRecording(float periodInSeconds)
    {
        if (collector is null)
        {
            collector = new PerformanceDataCollector();
            collector.StartDataCapture(moduleConfig.GetPerformanceMetricsToRecord(), periodInSeconds);
        }
    }

    public void StopRecording()
    {
        if (collector is not null)
        {
            collector.StopDataCapture();
            results = collector.GetResults();
            collector = null;
        }
    }

    /// <summary>Nothing before the first measurement has ended.</summary>
    public List<MetricCapture>? GetResults() => results;
}
