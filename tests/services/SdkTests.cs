using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Vantor;
using Zell.Vantor.Native;

namespace Zell.Clankers.Tests.Services;

public sealed unsafe class SdkTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly VantorInitializer initializer = new();
    private readonly VantorRunConfiguration configuration = new();
    private readonly List<string> errors = [];

    public SdkTests()
    {
        EngineLog.WrittenOnThisThread += Note;
        var provider = new SceneObject("Configuration") { IsActive = false };
        provider.Add<ConfigurationProvider>().Configs = [configuration];
        provider.SetActive(true);
    }

    public void Dispose()
    {
        NativeLibraries.Replacements = null;
        EngineLog.WrittenOnThisThread -= Note;
        runtime.Dispose();
    }

    [Fact]
    public void AllModulesAreMadeAndFreed()
    {
        (configuration.InitializeLiveopsModule, configuration.InitializeHealthMonitor) = (true, true);
        Start();
        IVantorModule?[] modules =
        [
            initializer.JsonRpc, initializer.Tracking, initializer.Identity, initializer.Service, initializer.DirectMessage,
            initializer.CrashReporter, initializer.AbTest, initializer.Liveops, initializer.Notification, initializer.SessionKeyProvider,
        ];
        Assert.All(modules, module => Assert.True(module!.IsNativeInstanceAvailable));
        Assert.Empty(errors);
        initializer.Destroy();
        initializer.Destroy();
        Assert.All(modules, module => Assert.False(module!.IsNativeInstanceAvailable));
    }

    [Fact]
    public void AModuleThatCantBeMadeIsNamedAndEndsTheRow()
    {
        NativeLibraries.Replacements = new() { ["vantor_tracking_instantiate"] = (nint)(delegate* unmanaged[Cdecl]<nint>)&MakeNothing };
        Start();
        Assert.Contains("Unable to instantiate Tracking Module.", Assert.Single(errors));
        Assert.NotNull(initializer.JsonRpc);
        Assert.Null(initializer.Tracking);
        Assert.Null(initializer.Identity);
        Assert.Null(initializer.CrashReporter);
        runtime.RunFrame(0);
    }

    [Fact]
    public void TheMissingAdsTakeNothingElseWithThem()
    {
        configuration.InitializeAdsModule = true;
        Start();
        Assert.Contains("The Ads Module has been excluded", Assert.Single(errors));
        Assert.Null(initializer.Ads);
        Assert.NotNull(initializer.CrashReporter);
    }

    [Fact]
    public void EachAnswerReachesTheCallThatAskedForIt()
    {
        Start();
        var answers = new List<string>();
        initializer.Identity!.AutomaticLogin(login => answers.Add($"first {login.core_user_id}"), _ => { }, out var first);
        initializer.Identity.AutomaticLogin(login => answers.Add($"second {login.sign_in_source}"), _ => { }, out var second);
        first!.Dispose();
        runtime.RunFrame(0);
        Assert.Equal(["second 0"], answers);
        Assert.Contains($"No handler with request Id {first.Id} was found.", errors[0]);
        second!.Dispose();
        Assert.Equal(0, NativeAllocationsManager.GetAddress(second));

        initializer.CrashReporter!.SendCrashData(result => answers.Add($"{result}"), out var crash);
        runtime.RunFrame(0);
        Assert.Equal("VANTOR_RESULT_NOT_SUPPORTED", answers[^1]);
        crash!.Dispose();
    }

    [Fact]
    public void AnIdleFrameCostsNoMemory()
    {
        using var player = new PlayerServices(runtime);
        runtime.RunFrame(1 / 60f);
        Assert.Equal(0, Allocations.Of(() => runtime.RunFrame(1 / 60f)));
    }

    [Fact]
    public void TheConfigurationOfTheServiceIsOneRecord()
    {
        using var config = new Vantor.Modules.ServiceConfig(7, "1.2.3", VantorServiceBuildVariation.VANTOR_SERVICE_BUILD_VARIATION_QA);
        Assert.Equal(24, sizeof(Vantor.Modules.ServiceConfigRecord));
        var record = NativeStructWrapper.Read<Vantor.Modules.ServiceConfigRecord>(config.Address);
        Assert.Equal((7, "1.2.3", 2), (record.zell_app_id, NativeText.Read(record.zell_app_version), record.build_variation));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint MakeNothing() => 0;

    private void Start()
    {
        runtime.Routines.Start(initializer.Init()!);
        runtime.RunFrame(0);
    }

    private void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry.Message);
        }
    }
}
