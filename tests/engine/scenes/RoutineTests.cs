using System.Collections;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

public sealed class RoutineTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> steps = [];

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void TheFirstStepRunsAtOnceAndThenOneAFrame()
    {
        runtime.Routines.Start(Outer());
        Assert.Equal(["outer"], Take());
        runtime.RunFrame(0.1f);
        Assert.Equal(["inner"], Take());
        runtime.RunFrame(0.1f);
        Assert.Equal(["inner end", "outer end"], Take());

        IEnumerator Outer()
        {
            steps.Add("outer");
            yield return null;
            yield return Inner();
            steps.Add("outer end");
        }

        IEnumerator Inner()
        {
            steps.Add("inner");
            yield return null;
            steps.Add("inner end");
        }
    }

    [Fact]
    public void WaitsCountGameSecondsAndFixedSteps()
    {
        runtime.Time.TimeScale = 0.5f;
        runtime.Routines.Start(Steps());
        Assert.Equal(20, FramesUntil("second"));
        Assert.Equal(2, FramesUntil("fixed step"));

        IEnumerator Steps()
        {
            yield return new WaitSeconds(1);
            steps.Add("second");
            yield return WaitFixedStep.Next;
            steps.Add("fixed step");
        }

        int FramesUntil(string step)
        {
            if (step == "fixed step")
            {
                // Frames so short that only every other one holds a fixed step.
                runtime.Time.FixedDeltaTime = 0.1f;
            }

            var frames = 0;
            for (; frames < 100 && !steps.Contains(step); frames++)
            {
                runtime.RunFrame(0.1f);
            }

            return frames;
        }
    }

    [Fact]
    public void AWaitThatFailsEndsItsOwnRoutineOnly()
    {
        var broken = runtime.Routines.Start(Wait(new BrokenWait()));
        runtime.Routines.Start(Wait(null));
        runtime.RunFrame(0.1f);
        Assert.Equal(["went on"], Take());
        Assert.Equal((false, "torn"), (broken.IsRunning, broken.Error?.Message));

        IEnumerator Wait(IWait? wait)
        {
            yield return wait;
            steps.Add("went on");
        }
    }

    [Fact]
    public void StoppingARoutineStopsWhatItWaitsFor()
    {
        var outer = runtime.Routines.Start(Outer());
        runtime.RunFrame(0);
        outer.Stop();
        Assert.Equal(["inner", "inner", "inner ended"], Take());
        runtime.RunFrame(0);
        Assert.Empty(Take());

        IEnumerator Outer()
        {
            yield return runtime.Routines.Start(Inner());
        }

        IEnumerator Inner()
        {
            try
            {
                while (true)
                {
                    steps.Add("inner");
                    yield return null;
                }
            }
            finally
            {
                steps.Add("inner ended");
            }
        }
    }

    [Fact]
    public void ARoutineMayStopItselfAndDiesWithItsObject()
    {
        var host = new SceneObject("host").Add<Recorder>();
        Routine? self = null;
        self = host.StartRoutine(StopSelf());
        host.StartRoutine(Count());
        runtime.RunFrame(0);
        host.Owner.SetActive(false);
        runtime.RunFrame(0);
        Assert.False(self.IsRunning);
        Assert.Equal(["count", "self", "count"], Take());
        Assert.Throws<InvalidOperationException>(() => host.StartRoutine(Count()));

        IEnumerator StopSelf()
        {
            yield return null;
            steps.Add("self");
            host.StopRoutine(self);
            yield return null;
            steps.Add("never");
        }

        IEnumerator Count()
        {
            while (true)
            {
                steps.Add("count");
                yield return null;
            }
        }
    }

    [Fact]
    public void AStepThatThrowsEndsItsRoutineOnly()
    {
        var broken = runtime.Routines.Start(Broken());
        var other = runtime.Routines.Start(Wait());
        runtime.RunFrame(0);
        Assert.False(broken.IsRunning);
        Assert.Equal("boom", broken.Error!.Message);
        Assert.True(other.IsRunning);

        static IEnumerator Broken()
        {
            yield return null;
            throw new InvalidOperationException("boom");
        }

        static IEnumerator Wait()
        {
            yield return new WaitSeconds(1);
        }
    }

    private List<string> Take()
    {
        var taken = new List<string>(steps);
        steps.Clear();
        return taken;
    }

    private sealed class BrokenWait : IWait
    {
        public bool KeepWaiting => throw new InvalidOperationException("torn");
    }
}
