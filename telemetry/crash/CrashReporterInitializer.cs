/*
 * Builds the crash reporter during start-up and ties it to its surroundings: Init reads the
 * configuration, then makes the reporter, its console commands and a scene object that passes
 * pause changes on to it, and Destroy disposes of the commands and the reporter.
 */
using System.Collections;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.CrashAnalytics;

/// <summary>The start-up step after which no bad end goes unreported. It comes early, so that it sees the others.</summary>
public sealed class CrashReporterInitializer : StartupInitializer
{
    private CrashReporterConsoleCommands? commands;

    public CrashReporter? CrashReporter { get; private set; }

    public override IEnumerator? Init()
    {
        // Without a configuration the defaults of a new one apply, so a reporter is made either
        // way.
        var configuration = ConfigurationProvider.Instance?.GetConfiguration<CrashAnalyticsConfiguration>() ?? new CrashAnalyticsConfiguration();
        CrashReporter = new CrashReporter(
            new CrashReporterConfigurationImpl(configuration), Runtime.Current.DataFolder.PathOf("crashReporter/reports"));
        commands = new CrashReporterConsoleCommands(CrashReporter);
        var home = new SceneObject("# CrashReporter: Event Loop");
        home.MoveTo(Runtime.Current.Scenes.Lasting);
        home.Add<CrashReporterEventLoop>().CrashReporter = CrashReporter;
        return null;
    }

    public override void Destroy()
    {
        commands?.Dispose();
        CrashReporter?.Dispose();
    }
}
