/*
 * Checks that emitted events stay readable, in the order of emission, until their system updates,
 * and that the system takes new ones afterwards.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class EventSystemTests
{
    [Fact]
    public void EventsLiveUntilTheirSystemUpdatesHoweverManyThereAre()
    {
        using var world = new World("events");
        var bumps = world.GetOrCreate<BumpEventSystem>();
        for (var force = 0; force < 100; force++)
        {
            bumps.Emit(new Bump(force));
        }

        Assert.Equal(Enumerable.Range(0, 100).Select(force => new Bump(force)), bumps.Events.ToArray());

        bumps.Update();
        Assert.Equal(0, bumps.Events.Length);
        bumps.Emit(new Bump(7));
        Assert.Equal([new Bump(7)], bumps.Events.ToArray());
    }

    /// <summary>
    /// Compared by value, so the test can build the expected events anew instead of keeping those
    /// it emitted.
    /// </summary>
    private readonly record struct Bump(int Force);

    private sealed class BumpEventSystem(World world) : HcEventSystem<Bump>(world);
}
