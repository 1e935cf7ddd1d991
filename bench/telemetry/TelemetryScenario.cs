using System.Diagnostics;
using Orvane.Core;
using Zell.Clankers.Bench.Network;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tracking;
using Zell.ClankersClient;
using Zell.CrashAnalytics;
using Zell.Engine.Storage;
using Zell.Halcyon.Net;
using Zell.Performance.PerformanceTracking;

namespace Zell.Clankers.Bench.Telemetry;

/// <summary>What it costs a match that engineers hear of it.</summary>
public sealed class TelemetryScenario : IScenario
{
    private const int Frames = 1200;
    private const int Calls = 20_000;

    public string Name => "telemetry";

    public string Summary => "what a match pays for being measured, and what a breadcrumb and an event cost";

    public void Run()
    {
        using var world = new NetworkWorld();
        while (world.State != GamemodeState.Playing)
        {
            world.Step();
        }

        var hub = StaticLifecycleHub.GetInstance();
        var (times, bytes) = (new List<double>(Frames), new List<long>(Frames));
        var (start, allocated) = (0L, 0L);
        var measuring = new CKPerformanceTrackingManager(new PerformanceTrackingManager(new TrackingMock()));
        hub.LateUpdateSignal += Begin;   // listeners are called in their order
        measuring.StartGamePlayPerformanceRecording(world.Clients[0].Session.GetSessionState<IHcNetClientSession>());
        hub.LateUpdateSignal += End;
        for (var frame = 0; frame < Frames; frame++)
        {
            world.Step();
        }

        hub.LateUpdateSignal -= Begin;
        hub.LateUpdateSignal -= End;
        measuring.StopGamePlayPerformanceRecording();
        times.Sort();
        bytes.Sort();
        Figures.Print("sampling", times[times.Count / 2], "µs a frame");
        Figures.Print("allocated per frame", bytes[bytes.Count / 2], "B");
        MeasureNotes();

        void Begin() => (allocated, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());

        void End()
        {
            times.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - allocated);
        }
    }

    private static void MeasureNotes()
    {
        using var folder = DataFolder.Temporary();
        using var reporter = new CrashReporter(new CrashReporterConfigurationImpl(new CrashAnalyticsConfiguration()), folder.PathOf("reports"));
        Measure("breadcrumb", () => reporter.LogBreadcrumb("Entering state Lobby from port: In"));
        Measure("event", () => AutoCompletingBuilder.CK_MT_GameStart(1_800_000_000, 4711, 4712, "A"));
    }

    /// <summary>Breadcrumbs are kept, so there can't be millions of them.</summary>
    private static void Measure(string name, Action action)
    {
        for (var call = 0; call < Calls; call++)
        {
            action();
        }

        var (allocated, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        for (var call = 0; call < Calls; call++)
        {
            action();
        }

        Figures.Print(name, Stopwatch.GetElapsedTime(start).TotalMicroseconds / Calls, "µs");
        Figures.Print($"{name} allocates", (double)(GC.GetAllocatedBytesForCurrentThread() - allocated) / Calls, "B");
    }
}
