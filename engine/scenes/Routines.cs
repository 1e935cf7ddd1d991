using System.Collections;
using Zell.Engine.Loop;

namespace Zell.Engine.Scenes;

/// <summary>
/// Runs step routines, each once a frame, after the updates of the behaviours. Those started here outlive all scenes; those
/// that belong to an object are started by its behaviours.
/// </summary>
public sealed class Routines
{
    private readonly Runtime runtime;
    private readonly List<Routine> running = [];

    internal Routines(Runtime runtime)
    {
        this.runtime = runtime;
        runtime.Loop.Append(FramePhase.Update, typeof(Routines), Step);
    }

    /// <summary>Starts a routine; its first step runs now.</summary>
    public Routine Start(IEnumerator steps) => Start(steps, null);

    public void Stop(Routine? routine) => routine?.Stop();

    internal Routine Start(IEnumerator steps, SceneObject? owner)
    {
        ArgumentNullException.ThrowIfNull(steps);
        var routine = new Routine(runtime, steps, owner);
        running.Add(routine);
        routine.Step();
        return routine;
    }

    internal void StopAllOf(SceneObject owner)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner)
            {
                running[i].Stop();
            }
        }
    }

    internal void StopAll()
    {
        for (var i = 0; i < running.Count; i++)
        {
            running[i].Stop();
        }
    }

    private void Step()
    {
        for (var i = 0; i < running.Count; i++)
        {
            running[i].Step();
        }

        running.RemoveAll(static routine => !routine.IsRunning);
    }
}
