/*
 * Exercises a command buffer bound to an entity manager: changes are recorded against handles, and
 * the manager sees none of them until Playback. Each test records through commands, plays back,
 * then reads the outcome from entities directly. xUnit builds the class anew for each test, so the
 * two fields start empty every time.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class CommandsTests
{
    private readonly EntityManager entities = new();
    private readonly Commands commands;

    public CommandsTests() => commands = new Commands(entities);

    [Fact]
    public void HandlesMadeBeforeTheBarrierHoldAfterIt()
    {
        var parent = entities.Create();
        var child = commands.Create();
        commands.Add(child, new Link { Other = parent });
        commands.Add(parent, new Link { Other = child });
        commands.AddBuffer<Item>(child, [new Item { Value = 1 }, new Item { Value = 2 }]);
        commands.AddBuffer<Item>(parent, [new Item { Value = 3 }]);
        // The child already has a handle but doesn't exist yet, and even the Link for the living
        // parent still waits for Playback.
        Assert.False(entities.Exists(child) || entities.Has<Link>(parent));

        commands.Playback();

        Assert.Equal((child, parent), (entities.Read<Link>(parent).Other, entities.Read<Link>(child).Other));
        Assert.Equal((2, 2, 3), (entities.Buffer<Item>(child).Count, entities.Buffer<Item>(child)[1].Value, entities.Buffer<Item>(parent)[0].Value));
        Assert.True(commands.IsEmpty);
    }

    [Fact]
    public void TheLastOfSeveralChangesHolds()
    {
        var entity = commands.Create();
        commands.Add(entity, new Number { Value = 1 });
        commands.Remove<Number>(entity);
        commands.Add(entity, new Number { Value = 2 });
        commands.Playback();

        Assert.Equal(2, entities.Read<Number>(entity).Value);
    }

    [Fact]
    public void ChangesToTheDeadAreDropped()
    {
        var (gone, remains, template) = (entities.Create(), entities.Create(), entities.Create());
        entities.Add<Mark>(remains);
        commands.Add(gone, new Number());
        commands.Remove<Number>(gone);
        commands.Destroy(gone);
        commands.Add(remains, new Number());
        var orphan = commands.Instantiate(template);
        commands.Add(orphan, new Number());
        entities.Destroy([gone, remains, template]);

        commands.Playback();

        Assert.True(entities.Query<Number>().IsEmpty);
        Assert.False(entities.Exists(orphan));
        // The one left is remains, which its cleanup component Mark keeps after Destroy. The
        // Number recorded for it is dropped all the same, and the orphan never comes to be because
        // its template is gone.
        Assert.Equal(1, entities.Count);
    }
}
