/*
 * Checks that disposing a runtime calls its Ending handlers once, whatever one of them throws, and
 * that disposing it again leaves a successor current.
 */
using Zell.Engine;

namespace Zell.Clankers.Tests.Loop;

public sealed class EndOfEngineTests
{
    [Fact]
    public void AGoodbyeThatFailsHoldsUpNoOther()
    {
        var runtime = new Runtime();
        var isHeard = false;
        // Subscribed first, so the second handler is heard only if this exception is caught
        // between the two.
        runtime.Ending += () => throw new InvalidOperationException();
        runtime.Ending += () => isHeard = true;
        runtime.Dispose();
        Assert.True(isHeard);
        Assert.False(Runtime.IsRunning);
    }

    [Fact]
    public void AnEngineThatEndsTwiceLeavesTheNextOneAlone()
    {
        var first = new Runtime();
        var goodbyes = 0;
        first.Ending += () => goodbyes++;
        first.Dispose();
        using var second = new Runtime();
        first.Dispose();
        Assert.Equal(1, goodbyes);
        Assert.Same(second, Runtime.Current);
    }
}
