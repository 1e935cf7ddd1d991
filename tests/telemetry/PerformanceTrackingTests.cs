using System.Globalization;
using System.Text.Json.Nodes;
using Zell.Clankers.Tracking;
using Zell.Constants;
using Zell.Engine;
using Zell.Performance.PerformanceTracking;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class PerformanceTrackingTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly Events events = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void EachMetricOfAMatchIsAnEventWithTheSharesOfSlowFrames()
    {
        runtime.Timing.TargetFrameRate = 60;
        var tracking = new CKPerformanceTrackingManager(new PerformanceTrackingManager(events));
        tracking.StartGamePlayPerformanceRecording(null);
        tracking.StartGamePlayPerformanceRecording(null);   // who forgot to stop measures on
        Run(1 / 20f, 1 / 40f, 1 / 40f, 1 / 100f, 1 / 100f);   // the first frame began before
        tracking.StopGamePlayPerformanceRecording();
        tracking.StopGamePlayPerformanceRecording();

        Assert.Equal([1, 2, 0, 12, 13, 14, 15, 16, 17, 18, 19], events.All.Select(happened => (int)happened["params"]![3]!));
        var frameRate = events.All[2]["params"]!.AsArray();
        Assert.Equal((354404, 2, 4), ((int)events.All[2]["id"]!, (int)frameRate[4]!, (int)frameRate[10]!));
        Assert.Equal("""{"0_35":0,"35_55":50,"55_Plus":50}""", (string?)frameRate[11]);
    }

    [Fact]
    public void CapturesOfALongStayStandSideBySide()
    {
        var tracking = new PerformanceTrackingManager(events);
        tracking.StartPerformanceRecording(EnginePerformanceMetricContextId.LOBBY, 1);
        Run([.. Enumerable.Repeat(0.25f, 9)]);
        tracking.StopPerformanceRecording(EnginePerformanceMetricContextId.LOBBY, "why");

        var memory = events.All.Single(happened => (int)happened["params"]![3]! == (int)EnginePerformanceMetricId.MEMORY_RESERVED);
        Assert.Equal(354405, (int)memory["id"]!);
        Assert.Equal(9 - 1, JsonNode.Parse((string)memory["params"]![10]!)!.AsArray().Sum(samples => (int)samples!));
        Assert.Equal("why", (string?)memory["params"]![12]);
    }

    [Fact]
    public void WhoLeavesAtOnceSendsNothing()
    {
        var tracking = new PerformanceTrackingManager(events);
        tracking.StartPerformanceRecording(EnginePerformanceMetricContextId.GAMEPLAY, 0);
        tracking.StopPerformanceRecording(EnginePerformanceMetricContextId.GAMEPLAY, "");
        Assert.Empty(events.All);
    }

    /// <summary>Seconds at which somebody pauses and goes on in turn; the loading begins at 0 and ends at 5.</summary>
    [Theory]
    [InlineData(5, "")]
    [InlineData(3, "1 3")]
    [InlineData(3, "0.5 1.5 2 4")]   // only the last pause counts
    public void LoadingTimesLeaveOutThePause(float expected, string times)
    {
        var pauses = times.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(time => double.Parse(time, CultureInfo.InvariantCulture)).ToArray();
        var now = 0.0;
        var loading = new LoadingTimesHelper(new PerformanceTrackingSender(events), () => now);
        loading.Start(EnginePerformanceMetricContextId.LOBBY);
        for (var i = 0; i < pauses.Length; i++)
        {
            now = pauses[i];
            if (i % 2 == 0)
            {
                loading.Pause();
            }
            else
            {
                loading.Resume();
            }
        }

        now = 5;
        loading.Stop(EnginePerformanceMetricContextId.LOBBY, "");
        loading.Stop(EnginePerformanceMetricContextId.LOBBY, "");
        Assert.Equal(expected, (float)Assert.Single(events.All)["params"]![5]!, 3);
    }

    private void Run(params ReadOnlySpan<float> frames)
    {
        foreach (var frame in frames)
        {
            runtime.RunFrame(frame);
        }
    }

    private sealed class Events : ITracking
    {
        internal List<JsonNode> All { get; } = [];

        public bool IsNativeInstanceAvailable => true;

        public void TrackEvent(string data) => All.Add(JsonNode.Parse(data)!);

        public void Dispose()
        {
        }
    }
}
