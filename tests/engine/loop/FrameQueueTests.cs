/*
 * Tests how work from other threads, awaits and routines get into the runtime's frames. Posting
 * only queues; RunFrame then runs the queue on the calling thread, in order. Each test drives the
 * frames by hand and reads the results from told, so it decides exactly what falls into which
 * frame.
 */
using System.Collections;
using System.Net.Sockets;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Loop;

public sealed class FrameQueueTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> told = [];

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void WhatOtherThreadsPostRunsInTheNextFrameInItsOrder()
    {
        var here = Environment.CurrentManagedThreadId;
        var gone = new SceneObject("gone");
        OnAnotherThread(() =>
        {
            runtime.Post(() => told.Add($"first {Environment.CurrentManagedThreadId == here}"));
            runtime.Post(() => throw new InvalidOperationException());
            // Tied to an object that is destroyed before the frame runs, so it is dropped.
            runtime.Post(gone, () => told.Add("for nobody"));
            // The inner post arrives while the frame is already working through its queue and has
            // to wait for the next one.
            runtime.Post(() => runtime.Post(() => told.Add("next frame")));
            runtime.Post(() => told.Add("last"));
        });
        gone.Destroy();
        Assert.Empty(told);
        runtime.RunFrame(0);
        Assert.Equal(["first True", "last"], told);
        runtime.RunFrame(0);
        Assert.Equal("next frame", told[^1]);
    }

    [Fact]
    public void AnAwaitComesBackIntoTheFrameUntilTheEngineEnds()
    {
        var (answer, late) = (new TaskCompletionSource<string>(), new TaskCompletionSource<string>());
        // Starts Listen inside a frame, so its await resumes in a frame and not on the thread that
        // sets the answer.
        runtime.Post(() => _ = Listen(answer.Task));
        runtime.Post(() => _ = Listen(late.Task));
        runtime.RunFrame(0);
        OnAnotherThread(() => answer.SetResult("answer"));
        runtime.RunFrame(0);
        Assert.Equal(["answer"], told);

        runtime.Dispose();
        // No frame follows the end of the engine, so this result is never told.
        late.SetResult("too late");
        Assert.Equal(["answer"], told);

        async Task Listen(Task<string> task)
        {
            var text = await task;
            Assert.Same(runtime, Runtime.Current);
            told.Add(text);
        }
    }

    [Fact]
    public void ARoutineWaitsForATask()
    {
        var answer = new TaskCompletionSource<string>();
        runtime.Routines.Start(Steps());
        runtime.RunFrame(0);
        Assert.Empty(told);
        // A routine resumes once the task is over, even if it failed. The exception isn't thrown
        // into the routine, which looks at the task itself.
        answer.SetException(new SocketException());
        runtime.RunFrame(0);
        Assert.Equal(["failed True"], told);

        IEnumerator Steps()
        {
            yield return answer.Task;
            told.Add($"failed {answer.Task.IsFaulted}");
        }
    }

    [Fact]
    public void TheFirstFailureDecidesTheExitCode()
    {
        // The code is null until End is called, then 0. The 3 replaces this 0, but the later 4
        // doesn't replace the 3.
        Assert.Null(runtime.ExitCode);
        runtime.End();
        Assert.Equal(0, runtime.ExitCode);
        OnAnotherThread(() => runtime.End(3));
        runtime.End(4);
        Assert.Equal(3, runtime.ExitCode);
    }

    private static void OnAnotherThread(Action work)
    {
        var thread = new Thread(() => work());
        thread.Start();
        // Waiting for the thread makes its posts complete and ordered before the test goes on.
        thread.Join();
    }
}
