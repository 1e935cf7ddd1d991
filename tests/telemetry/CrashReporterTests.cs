using System.Text.Json;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;

namespace Zell.Clankers.Tests.Telemetry;

/// <summary>Alone, since a reporter hears what every thread logs.</summary>
[CollectionDefinition(nameof(CrashReporterTests), DisableParallelization = true)]
[Collection(nameof(CrashReporterTests))]
public sealed class CrashReporterTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("reports").FullName;
    private readonly Runtime runtime = new();

    public void Dispose()
    {
        runtime.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void AnExceptionThatNobodyCaughtLeavesOneReportWithWhatLedToIt()
    {
        using var reporter = Start();
        reporter.LogBreadcrumb("a \"tab\":\t, a \\ and\r\na line");
        EngineLog.Error("The disk is full.", new IOException());
        Assert.False(reporter.HasCrashed);

        runtime.Loop.Append(FramePhase.Update, null, () => throw new InvalidOperationException("Broken."));
        runtime.RunFrame(0.1f);
        runtime.RunFrame(0.1f);

        Assert.True(reporter.HasCrashed);
        var report = ReadOnlyReport();
        Assert.Equal("1.2.3", report.GameVersion);
        Assert.Contains("Broken.", report.InternalStackTrace);
        Assert.EndsWith("a \"tab\":\t, a \\ and\r\na line", report.Breadcrumbs[0]!.ToString());
    }

    [Fact]
    public void AKilledProgramIsReportedByTheNextStartAndARunningOneIsNot()
    {
        using var running = Start();
        running.LogBreadcrumb("still here");
        File.WriteAllText(Path.Combine(folder, "CrashReport-202601011200.json.diary"), "1.0.0\n4711\n\"one\"\n\"two\"\n\"tor");

        using var next = Start();

        var report = ReadOnlyReport();
        Assert.Equal("The program ended without a word.", report.Message);
        Assert.Equal("1.0.0", report.GameVersion);
        Assert.Equal(["one", "two"], report.Breadcrumbs.Select(breadcrumb => breadcrumb!.ToString()));
    }

    [Fact]
    public void TheRuntimesOwnNotesTellWhereNativeCodeCrashed()
    {
        var file = Path.Combine(folder, "4711.crashreport.json");
        File.WriteAllText(file, """
            { "payload": { "threads": [
                { "stack_frames": [{ "unmanaged_name": "wait" }] },
                { "crashed": "true", "stack_frames": [
                    { "native_module": "driver.so", "native_image_offset": "0x12", "unmanaged_name": "draw" },
                    { "filename": "game.dll", "method_name": "Game.Run()" }] }] } }
            """);

        Assert.Equal("driver.so 0x12 draw\ngame.dll  Game.Run()\n", NativeStack.Take(Path.Combine(folder, "%p"), "4711"));
        Assert.False(File.Exists(file));
    }

    [Fact]
    public void AnOrderlyEndLeavesNothing()
    {
        Start().Dispose();

        Assert.Empty(Directory.GetFiles(folder));
    }

    [Theory]
    [InlineData("1.2")]
    [InlineData("1.2.3.4")]
    [InlineData("1.2.3-beta")]
    public void AVersionHasThreeNumbers(string version) =>
        Assert.Throws<CrashReporterException>(() => new CrashReporter(folder, version, CrashCriteria.EXCEPTIONS));

    [Theory]
    [InlineData(65.25, "[01:05:025]")]
    [InlineData(59.7, "[00:60:070]")]
    public void ABreadcrumbSaysWhen(double time, string text) => Assert.Equal(text, BreadcrumbsProvider.FormatTime(time));

    private CrashReporter Start() => new(folder, "1.2.3", CrashCriteria.EXCEPTIONS);

    private CrashReportDto ReadOnlyReport() =>
        JsonSerializer.Deserialize<CrashReportDto>(File.ReadAllText(Assert.Single(Directory.GetFiles(folder, "*.json"))))!;
}
