/*
 * Turns measurements into JSON and sends them with one HTTP PUT. UploadTestResults regroups its
 * results from one list per metric to one entry per capture, while UploadCustomMetrics wraps
 * finished values in a single capture with id 0. Both go through Upload, which adds the device and
 * the time, and then UploadJson, which sends and throws on an error status. The target is fixed
 * when the object is made, from the defaults, the arguments or the configuration.
 */
using System.Globalization;
using System.Net.Http.Headers;
using System.Text;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Vantor;

namespace Zell.Performance.PerformanceModule;

/// <summary>Sends the results of a test to where they can be compared with those of other days.</summary>
public sealed class PerformanceServerUploader
{
    public const string DefaultPerformanceServerUrl = "http://127.0.0.1:8081/rest/performance";
    public const string DefaultSyncUrlPath = "test";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(300);

    public PerformanceServerUploader()
    {
    }

    /// <param name="performanceServerUrl">An empty one keeps the default.</param>
    /// <param name="syncUrlPath">What stands behind it; an empty one keeps the default.</param>
    public PerformanceServerUploader(string? performanceServerUrl, string? syncUrlPath)
    {
        PerformanceServerUrl = string.IsNullOrEmpty(performanceServerUrl) ? DefaultPerformanceServerUrl : performanceServerUrl;
        SyncUrlPath = string.IsNullOrEmpty(syncUrlPath) ? DefaultSyncUrlPath : syncUrlPath;
    }

    public string PerformanceServerUrl { get; } = DefaultPerformanceServerUrl;

    public string SyncUrlPath { get; } = DefaultSyncUrlPath;

    /// <summary>One that sends to where the environment says, else to its backend.</summary>
    public static PerformanceServerUploader FromConfiguration()
    {
        var own = ConfigurationProvider.Instance?.GetConfiguration<PerformanceModuleEnvironmentConfig>();
        var backend = ConfigurationProvider.Instance?.GetConfiguration<VantorRunConfiguration>()?.ServerUrl;
        // The uploader's own address wins, then the backend's with a fixed path behind it.
        // Trailing slashes are trimmed first, so the path isn't joined with a double one. With
        // neither, the empty text makes the constructor fall back to its default.
        var address = own is { performanceServerUploaderUrl.Length: > 0 } ? own.performanceServerUploaderUrl
            : string.IsNullOrEmpty(backend) ? "" : $"{backend.TrimEnd('/')}/rest/performance";
        return new PerformanceServerUploader(address, own?.performanceServerUploaderSyncUrlPath);
    }

    /// <summary>Ends when the server has taken the results.</summary>
    /// <exception cref="HttpRequestException">It hasn't.</exception>
    /// <exception cref="TimeoutException">It doesn't answer.</exception>
    public Task UploadTestResults(string testName, string buildId, IReadOnlyList<MetricCapture> captureResults) =>
        Upload(testName, buildId, CreateCaptureData(captureResults));

    /// <inheritdoc cref="UploadTestResults"/>
    public Task UploadCustomMetrics(string testName, string buildId, List<MetricData> metrics) =>
        Upload(testName, buildId, [new CaptureData { metrics = metrics }]);

    /// <summary>
    /// Needs at least one metric, and as many captures in each as in the first, whose count is used
    /// for all; CaptureResultsHelper keeps them level by adding one to every metric at a time. Two
    /// metrics with three captures give three entries, ids 0 to 2, each holding the values of both
    /// metrics.
    /// </summary>
    internal static CaptureData[] CreateCaptureData(IReadOnlyList<MetricCapture> results) =>
    [
        .. Enumerable.Range(0, results[0].captures.Count).Select(id => new CaptureData
        {
            id = id, metrics = [.. results.SelectMany(metric => Describe(metric, metric.captures[id]))],
        }),
    ];

    private static IEnumerable<MetricData> Describe(MetricCapture metric, StatsSnapshot capture)
    {
        var name = metric.metricName;
        yield return new MetricData($"{name} avg", capture.avg);
        yield return new MetricData($"{name} min", capture.min);
        yield return new MetricData($"{name} max", capture.max);
        // There is one bucket more than there are limits. Limits 35 and 55 give "less than 35"
        // from buckets[0], "between 35 and 55" from buckets[1] and "more than 55" from the last. A
        // metric without limits sends just its average, least and most.
        if (capture.buckets is { } buckets && metric.bucketConfig is { Length: > 0 } limits)
        {
            yield return new MetricData(Format($"{name} % less than {limits[0]:0.#}"), buckets[0]);
            for (var i = 1; i < limits.Length; i++)
            {
                yield return new MetricData(Format($"{name} % between {limits[i - 1]:0.#} and {limits[i]:0.#}"), buckets[i]);
            }

            yield return new MetricData(Format($"{name} % more than {limits[^1]:0.#}"), buckets[^1]);
        }
    }

    /// <summary>
    /// Taking a FormattableString leaves the numbers unformatted until here, so a limit of 27.5 is
    /// written with a point whatever the culture of the machine. With a string parameter the
    /// current culture would already have been applied.
    /// </summary>
    private static string Format(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private Task Upload(string testName, string buildId, CaptureData[] captures)
    {
        var device = Runtime.Current.Device;
        return UploadJson(JsonSerializer.Serialize(new TestData
        {
            gameId = "Clankers",
            buildId = buildId,
            deviceName = device.Model,   // what its owner calls it is nobody's business
            deviceId = device.Model,
            platform = device.Platform,
            mts = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
            testName = testName,
            captures = captures,
        }));
    }

    private async Task UploadJson(string json)
    {
        var address = $"{PerformanceServerUrl}/{SyncUrlPath}";
        using var request = new HttpRequestMessage(HttpMethod.Put, address);
        request.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(json));
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        EngineLog.Info($"Sending {address} {request.Method} DATA: {json}");
        var answer = await Runtime.Current.Web.Send(request, Patience).ConfigureAwait(true);
        // Any status below 400 counts as taken; the body of the answer isn't read.
        if ((int)answer.Status >= 400)
        {
            throw new HttpRequestException($"{address} answers {(int)answer.Status} {answer.Status}.");
        }
    }
}
