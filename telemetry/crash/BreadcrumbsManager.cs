using Orvane.Core;
using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>Breadcrumbs for crash reports. What is noted before there is a reporter is lost.</summary>
public sealed class BreadcrumbsManager : IBreadcrumbs
{
    public void Log(string message) =>
        Bootstrapper.Instance?.GetInitializer<CrashReporterInitializer>()?.CrashReporter?.LogBreadcrumb(message);
}
