using Zell.Engine.Diagnostics;

namespace Zell.CrashAnalytics;

/// <summary>On a server breadcrumbs are lines of its log.</summary>
public sealed class BreadcrumbsManagerMock : IBreadcrumbs
{
    public void Log(string message) => EngineLog.Info(message);
}
