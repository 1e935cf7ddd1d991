using System.Collections;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Scenes;

/// <summary>
/// A running step routine: an iterator that goes on once a frame. It may yield null (the next frame), <see cref="WaitSeconds"/>,
/// <see cref="WaitFixedStep"/>, an <see cref="IWait"/>, a <see cref="Task"/>, or another iterator, which then runs to its end first.
/// </summary>
/// <remarks>
/// A task may have failed when the routine goes on: it reads the result, which throws, or asks the task.
/// A step that throws ends the routine and everything that waits inside it; the error is logged and kept in <see cref="Error"/>.
/// </remarks>
public sealed class Routine : IWait
{
    private readonly Stack<IEnumerator> steps = [];
    private readonly Runtime runtime;
    private IWait? wait;
    private Task? task;
    private double resumeTime;
    private int resumeStep;
    private int lastFrame = -1;
    private bool isStepping;

    internal Routine(Runtime runtime, IEnumerator first, SceneObject? owner)
    {
        this.runtime = runtime;
        Owner = owner;
        steps.Push(first);
    }

    public bool IsRunning { get; private set; } = true;

    /// <summary>What ended the routine before its time.</summary>
    public Exception? Error { get; private set; }

    bool IWait.KeepWaiting => IsRunning;

    internal SceneObject? Owner { get; }

    /// <summary>Ends the routine together with what it waits for. A routine may stop itself.</summary>
    public void Stop()
    {
        if (!IsRunning)
        {
            return;
        }

        IsRunning = false;
        (wait as Routine)?.Stop();
        if (!isStepping)
        {
            DisposeSteps();
        }
    }

    internal void Step()
    {
        if (!IsRunning || lastFrame == runtime.Time.FrameCount)
        {
            return;
        }

        isStepping = true;
        try
        {
            if (!IsWaiting())
            {
                lastFrame = runtime.Time.FrameCount;
                while (IsRunning && !Advance())
                {
                }
            }
        }
        catch (Exception exception)
        {
            Error = exception;
            IsRunning = false;
            EngineLog.Uncaught($"A step routine{(Owner is null ? "" : $" of '{Owner.Path}'")} failed.", exception);
        }

        isStepping = false;
        if (!IsRunning)
        {
            DisposeSteps();
        }
    }

    /// <summary>Goes one step on; true when the rest has to wait for a later frame.</summary>
    private bool Advance()
    {
        if (!steps.Peek().MoveNext())
        {
            (steps.Pop() as IDisposable)?.Dispose();
            IsRunning &= steps.Count > 0;
            return false;
        }

        switch (steps.Peek().Current)
        {
            case IEnumerator inner:
                steps.Push(inner);
                return false;
            case WaitSeconds pause:
                // Frame times are rounded: a wait of one second ends after sixty sixtieths.
                resumeTime = runtime.Time.Now + pause.Seconds - 1e-5;
                break;
            case WaitFixedStep:
                resumeStep = runtime.Scenes.FixedStepCount + 1;
                break;
            case IWait condition:
                wait = condition;
                break;
            case Task work:
                task = work;
                break;
        }

        return true;
    }

    private bool IsWaiting()
    {
        if (wait is { KeepWaiting: true } || task is { IsCompleted: false })
        {
            return true;
        }

        (wait, task) = (null, null);
        return runtime.Time.Now < resumeTime || runtime.Scenes.FixedStepCount < resumeStep;
    }

    private void DisposeSteps()
    {
        while (steps.TryPop(out var step))
        {
            try
            {
                (step as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                EngineLog.Uncaught("A step routine failed while it was ended.", exception);
            }
        }
    }
}
