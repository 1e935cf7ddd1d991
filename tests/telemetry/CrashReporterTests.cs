using System.Text.Json;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Vantor;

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
        Assert.EndsWith("a \"tab\":\t, a \\ and\r\na line", report.Breadcrumbs[0]);
    }

    [Fact]
    public void AnotherGameInTheSameProcessMayBreak()
    {
        using var reporter = Start();
        var thread = new Thread(() =>
        {
            using var other = new Runtime();
            other.Loop.Append(FramePhase.Update, null, () => throw new InvalidOperationException("Broken."));
            other.RunFrame(0.1f);
        });
        thread.Start();
        thread.Join();
        Assert.False(reporter.HasCrashed);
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
        Assert.Equal(["one", "two"], report.Breadcrumbs);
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

        Assert.Equal("driver.so 0x12 draw\nat Game.Run() in game.dll \n", NativeStack.Take(Path.Combine(folder, "%p"), "4711"));
        Assert.False(File.Exists(file));

        File.WriteAllText(file, "{ \"payload\": {");
        Assert.Equal("", NativeStack.Take(Path.Combine(folder, "%p"), "4711"));
    }

    [Fact]
    public void TheNewestReportsAreSentAndDeletedOnceTheyAreTaken()
    {
        Write("202601010000", """{ "TimeStampUtc": 1, "Breadcrumbs": [] }""");
        Write("202601020000", """{ "TimeStampUtc": 2, "GameVersion": "1.0.0", "OsVersion": "Linux", "Message": "Gone.", "InternalMessage": "Why?", "InternalStackTrace": "here", "NativeStackTrace": "there", "Breadcrumbs": ["crumb"] }""");
        Write("202601030000", """{ "TimeStampUtc": 18446744073709551615, "Breadcrumbs": [] }""");
        Write("202601040000", """{ "TimeStampUtc": 4, "Breadcrumbs": null }""");
        Write("202601050000", "");
        using var reporter = Start();

        reporter.SetVantorCrashReporter(new Module(accepts: false));
        Assert.False(Send(reporter));
        Assert.Equal(3, Directory.GetFiles(folder, "*.json").Length);   // what nobody can read went, but for the empty one

        var module = new Module(accepts: true);
        reporter.SetVantorCrashReporter(module);
        Assert.True(Send(reporter));
        Assert.Equal(
            ["at 2", "Game 1.2.3", "buildId 4711", "0: 1.0.0", "1: Linux", "2: here\nthere", "3: Gone. | Why?", "crumb"],
            module.Told.Where(line => !line.StartsWith("buildArch", StringComparison.Ordinal)));
        Assert.Equal(2, Directory.GetFiles(folder, "*.json").Length);

        Assert.True(Send(reporter));
        Assert.True(Send(reporter));
        Assert.Single(Directory.GetFiles(folder, "*.json"));

        void Write(string time, string text) => File.WriteAllText(Path.Combine(folder, $"CrashReport-{time}{Guid.NewGuid()}.json"), text);

        static bool Send(CrashReporter reporter)
        {
            bool? result = null;
            reporter.Sync(taken => result = taken, 1);
            return Assert.NotNull(result);
        }
    }

    [Fact]
    public void ErrorsCanBeLetPassForAWhile()
    {
        using var reporter = Start();
        reporter.CrashCriteria = CrashCriteria.ERRORS;
        var criteria = new CrashReporterCriteria(reporter);

        criteria.DisableCrashOnLogError();
        EngineLog.Error("Let it pass.");
        Assert.False(reporter.HasCrashed);

        criteria.EnableCrashOnLogError();
        EngineLog.Error("Not this one.");
        Assert.True(reporter.HasCrashed);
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
        Assert.Throws<CrashReporterException>(() => new CrashReporter(new Configuration(version), folder));

    [Theory]
    [InlineData(65.25, "[01:05:025]")]
    [InlineData(59.7, "[00:60:070]")]
    public void ABreadcrumbSaysWhen(double time, string text) => Assert.Equal(text, BreadcrumbsProvider.FormatTime(time));

    private CrashReporter Start() => new(new Configuration("1.2.3"), folder);

    private CrashReportDto ReadOnlyReport() =>
        JsonSerializer.Deserialize<CrashReportDto>(File.ReadAllText(Assert.Single(Directory.GetFiles(folder, "*.json"))))!;

    private sealed record Configuration(string AppVersion) : ICrashReporterConfiguration
    {
        public string AppName => "Game";

        public string BuildVersion => "4711";

        public CrashCriteria CrashCriteria => CrashCriteria.EXCEPTIONS;
    }

    private sealed class Module(bool accepts) : ICrashReporter
    {
        internal List<string> Told { get; } = [];

        public bool IsNativeInstanceAvailable => true;

        public void InitCrashData(long timeStamp) => Told.Add($"at {timeStamp}");

        public void AddCrashDataVersion(string component, string version) => Told.Add($"{component} {version}");

        public void AddCrashDataInfo(CrashInfoIdentifier identifier, string value) => Told.Add($"{(int)identifier}: {value}");

        public void AddCrashDataLogMessage(string message) => Told.Add(message);

        public void AddCrashDataLoadAddress(string loadAddress) => Told.Add(loadAddress);

        public void SendCrashData(CrashReporterCallback callback, out NativeAllocationsHandler? handler)
        {
            handler = null;
            callback(accepts ? Result.VANTOR_RESULT_OK : Result.VANTOR_RESULT_ERROR);
        }

        public void Dispose()
        {
        }
    }
}
