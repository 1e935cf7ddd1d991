using System.Collections;
using Zell.Debugging;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using Zell.Performance.PerformanceModule;

namespace Zell.Clankers.Tracking;

/// <summary>Measures for some seconds how a level runs, and sends the result when a developer asks for it.</summary>
public sealed class LevelPerformanceTestManager
{
    public const string DebugGroup = "Test of a level";

    private const float SecondsToSettle = 5;
    private const float SecondsOfCapture = 0.5f;

    private readonly PerformanceRecorder recorder;
    private readonly PerformanceServerUploader serverUploader;
    private readonly NetClientSessionRecorder[] sessionRecorders;
    private List<MetricCapture>? lastPerformanceTestResults;
    private string lastTestId = "";
    private string lastBuildId = "";

    /// <param name="performanceTestConfig">What is measured; the connection is added to it.</param>
    /// <param name="recorder">Measures by that configuration.</param>
    /// <param name="serverUploader">Sends the results.</param>
    public LevelPerformanceTestManager(
        PerformanceModuleConfig performanceTestConfig, PerformanceRecorder recorder, PerformanceServerUploader serverUploader)
    {
        (this.recorder, this.serverUploader) = (recorder, serverUploader);
        var types = Enum.GetValues<NetClientSessionRecorder.MetricType>();
        sessionRecorders = Array.ConvertAll(types, type => new NetClientSessionRecorder(type));
        for (var i = 0; i < types.Length; i++)
        {
            performanceTestConfig.AddPerformanceMetric(new PerformanceMetric(types[i].ToString(), sessionRecorders[i]));
        }

        DebugMembers.Current.Add(this);
    }

    [CMDLabel("Last test", groupPath: DebugGroup)]
    public string LastTest => recorder.IsRecording ? "running" : lastPerformanceTestResults is null ? "none" : $"{lastTestId}, F6 sends it";

    /// <summary>A step routine. Who ends it early leaves no measurement running.</summary>
    public IEnumerator StartLevelPerformanceTest(string testId, float numberOfSeconds, string buildId, IHcNetClientSession? netClientSession)
    {
        (lastBuildId, lastTestId) = (buildId, testId);
        UpdateRecordersWithNetClientSession(netClientSession);
        try
        {
            yield return new WaitSeconds(SecondsToSettle);
            recorder.StartRecording(SecondsOfCapture);
            yield return new WaitSeconds(numberOfSeconds);
            recorder.StopRecording();
            lastPerformanceTestResults = recorder.GetResults();
        }
        finally
        {
            recorder.StopRecording();
            UpdateRecordersWithNetClientSession(null);
        }
    }

    /// <summary>Ends when the server has taken the results, with its error if it hasn't.</summary>
    [CMDCommand("Sends what the last test of a level has measured", shortcut: Key.F6)]
    public Task SendLastPerformanceTestData() => lastPerformanceTestResults is { } results
        ? serverUploader.UploadTestResults(lastTestId, lastBuildId, results)
        : Task.FromException(new InvalidOperationException("There was no performance test yet."));

    public void UpdateRecordersWithNetClientSession(IHcNetClientSession? session) =>
        Array.ForEach(sessionRecorders, recorder => recorder.netSession = session);
}
