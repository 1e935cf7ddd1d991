using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Automation;
using Zell.Clankers.Quality;
using Zell.Clankers.Tracking;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Performance.PerformanceModule;
using Zell.Performance.PerformanceTracking;
using Zell.Vantor;

namespace Zell.Clankers.Road;

/// <summary>Binds what tells engineers how the program fares.</summary>
internal static class TelemetryBindings
{
    public static void Bind(InjectionContainer container)
    {
        container.Bind<PerformanceRecorder>().ToSingleton();
        container.Bind<LevelPerformanceTestManager>().ToSingleton();
        container.Bind<CKPerformanceTrackingManager>().ToSingleton();
        container.Bind<SlackService>().ToSingleton();
        container.Bind<HeadlessClientManager>().ToSingleton();
        container.Bind<GameFlowConsoleCommands>().ToSingleton();
        container.Bind<ITrackingService>().ToSingleton<VantorTrackingService>();
        container.Bind<InstallFunnelManager>().ToSingleton();
        container.Bind<MatchFlowTracking>().ToSingleton();
    }

    /// <summary>After the steps of the start.</summary>
    public static void BindForPlayers(InjectionContainer container)
    {
        var steps = Bootstrapper.Instance!;
        container.Bind<PerformanceModuleConfig>().ToInstance(Runtime.Current.Content.Load<PerformanceModuleConfig>("start/performance-metrics").Now());
        container.Bind<PerformanceServerUploader>().ToInstance(PerformanceServerUploader.FromConfiguration());
        if (steps.GetInitializer<PerformanceTrackingInitializer>()?.PerformanceTrackingManager is { } manager)
        {
            container.Bind<PerformanceTrackingManager>().ToInstance(manager);
        }
        else
        {
            container.Bind<PerformanceTrackingManager>().ToSingleton();
        }

        if (steps.GetInitializer<CrashReporterInitializer>()?.CrashReporter is { } reporter)
        {
            container.Bind<CrashReporter>().ToInstance(reporter);
            container.Bind<ICrashReporterCriteria>().ToSingleton<CrashReporterCriteria>();
            reporter.Sync(null, 1);
        }
        else
        {
            container.Bind<ICrashReporterCriteria>().ToSingleton<CrashReporterCriteriaMock>();
        }
    }

    public static void BindForServer(InjectionContainer container)
    {
        container.Bind<ITracking>().ToSingleton<TrackingMock>();
        container.Bind<PerformanceModuleConfig>().ToInstance(new PerformanceModuleConfig());
        container.Bind<PerformanceServerUploader>().ToInstance(new PerformanceServerUploader());
        container.Bind<PerformanceTrackingManager>().ToSingleton();
        container.Bind<ICrashReporterCriteria>().ToSingleton<CrashReporterCriteriaMock>();
    }

    /// <summary>Tells which quality the picture has. Only where there is one: a server doesn't load these classes.</summary>
    public static void FollowQuality(InjectionContainer container)
    {
        container.Bind<ProfileManager>().ToInstance(ProfileManager.instance);
        container.Bind<QualityProfilesTrackingManager>().ToSingleton();
        container.Resolve<CKPerformanceTrackingManager>().SetProfilesTrackingManager(container.Resolve<QualityProfilesTrackingManager>());
    }
}
