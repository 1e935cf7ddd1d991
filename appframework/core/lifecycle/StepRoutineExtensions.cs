using System.Collections;
using Zell.Engine.Scenes;

namespace Orvane.Core;

public static class StepRoutineExtensions
{
    /// <summary>Starts a step routine that tells of its end, or of the exception that ended it.</summary>
    /// <param name="behaviour">What the routine runs on.</param>
    /// <param name="routine">The steps. A routine that they yield runs to its end first, which takes one frame more.</param>
    /// <param name="onFinish">Gets the exception, or none. Without it exceptions go to the engine.</param>
    public static Routine StartSafeStepRoutine(this Behaviour behaviour, IEnumerator routine, Action<Exception?>? onFinish)
    {
        ArgumentNullException.ThrowIfNull(routine);
        return behaviour.StartRoutine(Guard(routine, onFinish));
    }

    internal static IEnumerator Guard(IEnumerator routine, Action<Exception?>? onFinish)
    {
        var running = new Stack<IEnumerator>([routine]);
        try
        {
            while (running.TryPeek(out var current))
            {
                object? yielded = null;
                try
                {
                    if (current.MoveNext())
                    {
                        yielded = current.Current;
                    }
                    else
                    {
                        (running.Pop() as IDisposable)?.Dispose();
                    }
                }
                catch (Exception exception) when (onFinish is not null)
                {
                    onFinish(exception);
                    yield break;
                }

                if (yielded is IEnumerator inner)
                {
                    running.Push(inner);
                }
                else
                {
                    yield return yielded;
                }
            }

            onFinish?.Invoke(null);
        }
        finally
        {
            while (running.TryPop(out var unfinished))
            {
                (unfinished as IDisposable)?.Dispose();
            }
        }
    }
}
