using Orvane.Core;
using Zell.Clankers.Start;
using Zell.CrashAnalytics;
using Zell.Engine;

namespace Zell.Clankers.Tests.App;

/// <summary>Starts the whole program in the engine of a test.</summary>
internal static class ProgramStart
{
    public static void Begin(Runtime runtime, params string[] arguments)
    {
        CommandLineArguments.OverrideParametersForTesting = arguments;

        // What other tests throw at the same time would end this program, too.
        Bootstrapper.OnInitialized += () => Bootstrapper.Instance!.GetInitializer<CrashReporterInitializer>()?.CrashReporter!.Disable();
        runtime.Content.LoadScene("scenes/start").Now();
    }
}
