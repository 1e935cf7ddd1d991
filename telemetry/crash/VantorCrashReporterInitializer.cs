using System.Collections;
using Orvane.Core;
using Zell.Vantor;

namespace Zell.CrashAnalytics;

/// <summary>The start-up step after which reports can be sent. It comes after those that make the reporter and the SDK.</summary>
public sealed class VantorCrashReporterInitializer : StartupInitializer
{
    public override IEnumerator? Init()
    {
        var module = Bootstrapper.Instance?.GetInitializer<VantorInitializer>()?.CrashReporter;
        Bootstrapper.Instance?.GetInitializer<CrashReporterInitializer>()?.CrashReporter?.SetVantorCrashReporter(module);
        return null;
    }
}
