using Zell.Constants;

namespace Zell.Performance.PerformanceTracking;

/// <summary>Measures how long parts of the game load, without the time for which the system stopped the program last.</summary>
/// <param name="trackingSender">Gets the results.</param>
/// <param name="now">Real seconds since the start.</param>
internal sealed class LoadingTimesHelper(PerformanceTrackingSender trackingSender, Func<double> now)
{
    private readonly Dictionary<EnginePerformanceMetricContextId, LoadingTimes> loadingTimeMap = [];

    /// <summary>One that runs already goes on.</summary>
    internal void Start(EnginePerformanceMetricContextId context) => loadingTimeMap.TryAdd(context, new LoadingTimes(now()));

    internal void Pause()
    {
        foreach (var loading in loadingTimeMap.Values)
        {
            loading.PauseTime = now();
        }
    }

    internal void Resume()
    {
        foreach (var loading in loadingTimeMap.Values)
        {
            loading.PauseTime = now() - loading.PauseTime;
        }
    }

    internal void Stop(EnginePerformanceMetricContextId context, string? extraInfo)
    {
        if (loadingTimeMap.Remove(context, out var loading))
        {
            trackingSender.SendSingleValuePerformanceTracking(
                context, EnginePerformanceMetricId.LOADING_TIME, (float)Math.Abs(now() - loading.Time - loading.PauseTime), extraInfo);
        }
    }

    private sealed class LoadingTimes(double time)
    {
        internal double Time => time;

        /// <summary>When the pause began, and after it how long it was.</summary>
        internal double PauseTime { get; set; }
    }
}
