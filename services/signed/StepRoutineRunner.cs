/*
 * Hosts routines on an object of its own in Scenes.Lasting, made at the first start and used again
 * after that.
 */
using System.Collections;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Services;

public interface IStepRoutineRunner
{
    void StartStepRoutine(IEnumerator routine);
}

/// <summary>Runs step routines that no scene ends.</summary>
public sealed class StepRoutineRunner : IStepRoutineRunner
{
    private Holder? holder;

    public void StartStepRoutine(IEnumerator routine)
    {
        // Holds for the first call, when there is no holder, and for one that is no longer alive.
        if (holder is not { IsAlive: true })
        {
            var home = new SceneObject("Requests");
            home.MoveTo(Runtime.Current.Scenes.Lasting);
            holder = home.Add<Holder>();
        }

        holder.StartRoutine(routine);
    }

    private sealed class Holder : Behaviour;
}
