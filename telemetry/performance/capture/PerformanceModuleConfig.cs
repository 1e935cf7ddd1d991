using Orvane.Core;
using Zell.Engine.Content;
using static Zell.Performance.PerformanceModule.PerformanceMetricsUtils;

namespace Zell.Performance.PerformanceModule;

/// <summary>A metric that a configuration chooses: by its type, or by the name of a part of the frame.</summary>
public sealed class PerfMetric
{
    public PredefinedMetricType metricType { get; set; }

    public bool graph { get; set; }

    public string samplerName { get; set; } = "";

    public bool isCount { get; set; }
}

/// <summary>What is measured.</summary>
public sealed class PerformanceModuleConfig : DataAsset
{
    private readonly List<PerformanceMetric> extraPerformanceMetrics = [];

    public List<PerfMetric> commonPerformanceMetrics { get; set; } = [];

    public List<PerfMetric> expensivePerformanceMetrics { get; set; } = [];

    public List<PerfMetric> iosOnlyPerformanceMetrics { get; set; } = [];

    public List<PerfMetric> srpBatcherPerformanceMetrics { get; set; } = [];

    public List<PerfMetric> engineSamplerPerformanceMetrics { get; set; } = [];

    public List<PerfMetric> customSamplerPerformanceMetrics { get; set; } = [];

    /// <summary>The same metrics at each call, without any samples.</summary>
    public List<PerformanceMetric> GetPerformanceMetricsToRecord() =>
    [
        .. new[] { commonPerformanceMetrics, expensivePerformanceMetrics, iosOnlyPerformanceMetrics, srpBatcherPerformanceMetrics }
            .SelectMany(list => list).Select(metric => GetPerformanceMetricByPredefinedMetricType(metric.metricType).Clone(metric.graph)),
        .. engineSamplerPerformanceMetrics.Concat(customSamplerPerformanceMetrics)
            .Select(metric => CreateSamplerMetric(metric.samplerName, metric.graph)),
        .. extraPerformanceMetrics.Select(metric => metric.Clone(metric.HasGraph)),
    ];

    public void AddPerformanceMetric(PerformanceMetric metric) => extraPerformanceMetrics.Add(metric);

    public void RemovePerformanceMetricByName(string name) => extraPerformanceMetrics.RemoveAll(metric => metric.Name == name);
}

/// <summary>Where level tests are sent, and whether the monitor is there from the start.</summary>
public sealed class PerformanceModuleEnvironmentConfig : BaseGameConfig
{
    public bool performanceMonitorEnabled { get; set; }

    public string performanceServerUploaderUrl { get; set; } = "";

    public string performanceServerUploaderSyncUrlPath { get; set; } = "";
}
