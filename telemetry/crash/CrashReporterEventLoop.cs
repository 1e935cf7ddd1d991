using Zell.Engine.Scenes;

namespace Zell.CrashAnalytics;

/// <summary>While the system has stopped the program, nothing counts as a crash.</summary>
public sealed class CrashReporterEventLoop : Behaviour
{
    public CrashReporter? CrashReporter { get; set; }

    protected override void OnPauseChanged(bool isPaused)
    {
        if (isPaused)
        {
            CrashReporter?.Disable();
        }
        else
        {
            CrashReporter?.Enable();
        }
    }
}
