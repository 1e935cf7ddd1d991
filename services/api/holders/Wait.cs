using System.Collections;
using Orvane.Core;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Services;

/// <summary>Does something after a while. There is one wait at a time: a new one replaces the old.</summary>
internal sealed class Wait
{
    private Routine? routine;

    public void Start(float seconds, Action work)
    {
        Stop();
        routine = StaticLifecycleHub.GetInstance().StartStepRoutine(Steps(seconds, work));
    }

    public void Stop()
    {
        if (routine is not null)
        {
            StaticLifecycleHub.GetInstance().StopStepRoutine(routine);
            routine = null;
        }
    }

    private static IEnumerator Steps(float seconds, Action work)
    {
        yield return new WaitSeconds(seconds);
        work();
    }
}
