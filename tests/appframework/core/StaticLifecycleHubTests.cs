/*
 * Covers the hub that gives code without a behaviour of its own a frame signal and step routines.
 * The routines are iterators that note in calls how far they have come, and runtime.RunFrame moves
 * them on, so the tests can tell what happens in which frame.
 */
using System.Collections;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Core;

public sealed class StaticLifecycleHubTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> calls = [];

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void ThereIsOneUntilItIsDestroyed()
    {
        var hub = StaticLifecycleHub.GetInstance();
        Assert.Same(hub, StaticLifecycleHub.GetInstance());
        hub.LateUpdateSignal += () => calls.Add("late");
        hub.StartStepRoutine(Steps("a"));
        runtime.RunFrame(0);
        ((Behaviour)hub).Owner.Destroy();
        // A destroyed hub returns null and never moves the routine on, so "b1" is missing from
        // calls.
        Assert.Null(hub.StartStepRoutine(Steps("b")));

        Assert.NotSame(hub, StaticLifecycleHub.GetInstance());
        // The new hub has no listeners, so "late" is not noted a second time.
        runtime.RunFrame(0);
        Assert.Equal(["a1", "a2", "late"], calls);
    }

    [Fact]
    public void AGuardedRoutineTellsOfItsEnd()
    {
        var hub = (StaticLifecycleHub)StaticLifecycleHub.GetInstance();
        // The outer routine waits for the inner one: "inner 2" comes in the first frame, "outer
        // ends" in the second, and the callback, with a null error, in the third.
        hub.StartSafeStepRoutine(Outer(Steps("inner ")), error => calls.Add($"end {error?.Message ?? "well"}"));
        Assert.Equal(["outer", "inner 1"], calls);
        runtime.RunFrame(0);
        Assert.Equal("inner 2", calls[^1]);
        runtime.RunFrame(0);
        Assert.Equal("outer ends", calls[^1]);
        runtime.RunFrame(0);
        Assert.Equal("end well", calls[^1]);

        // The exception is thrown in the inner routine and has to reach the callback of the outer
        // one.
        hub.StartSafeStepRoutine(Outer(Failing()), error => calls.Add($"end {error?.Message ?? "well"}"));
        runtime.RunFrame(0);
        runtime.RunFrame(0);
        Assert.Equal("end broken", calls[^1]);
        Assert.Throws<ArgumentNullException>("routine", () => hub.StartSafeStepRoutine(null!, null));
    }

    private static IEnumerator Failing()
    {
        yield return null;
        throw new NotSupportedException("broken");
    }

    private IEnumerator Steps(string name)
    {
        calls.Add($"{name}1");
        yield return null;
        calls.Add($"{name}2");
    }

    private IEnumerator Outer(IEnumerator inner)
    {
        calls.Add("outer");
        yield return inner;
        calls.Add("outer ends");
    }
}
