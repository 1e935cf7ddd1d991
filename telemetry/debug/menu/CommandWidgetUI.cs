using System.Collections;
using Zell.Engine.Canvas;

namespace Zell.Debugging;

/// <summary>Runs the step routines that commands return.</summary>
public interface IStepRoutineExecutor
{
    void ExecuteStepRoutine(IEnumerator routine);
}

/// <summary>A part of the developers' menu.</summary>
public abstract class CommandWidgetUI
{
    public static IStepRoutineExecutor? StepRoutineExecutor { get; set; }

    /// <summary>Asked in each frame.</summary>
    public Func<bool> IsVisible { get; set; } = static () => true;

    public abstract void Draw(ImmediateGui gui);

    /// <summary>Does what a click asks for in the next frame: whatever it is, this one is drawn to its end.</summary>
    protected static void DoLater(Func<object?> work)
    {
        StepRoutineExecutor?.ExecuteStepRoutine(Steps());

        IEnumerator Steps()
        {
            yield return null;
            if (work() is IEnumerator more)
            {
                yield return more;
            }
        }
    }

    protected static void DoLater(Action work) => DoLater(() =>
    {
        work();
        return null;
    });
}
