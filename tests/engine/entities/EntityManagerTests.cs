/*
 * Pins down what the entity manager promises about stored values, handles, cleanup components,
 * templates, singletons and whole-world copies. The tests mostly build entities through Numbered,
 * change the structure around them, and then check that the surviving handles still lead to their
 * own values. Several also check the refusals: an operation that needs a living entity or a single
 * match throws InvalidOperationException, while Exists, Has, TryRead, Destroy and Remove accept a
 * stale handle.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class EntityManagerTests
{
    private readonly EntityManager entities = new();

    [Fact]
    public void OthersKeepTheirValuesWhenAnEntityGoes()
    {
        // The first of three goes, so b and c must still find their number and buffer wherever
        // these are kept. The Visual gives c a different set of components from b and covers a
        // class component too.
        var (a, b, c) = (Numbered(1), Numbered(2), Numbered(3));
        entities.AddBuffer<Item>(b).Add(new Item { Value = 7 });
        entities.AddBuffer<Item>(c).Add(new Item { Value = 8 });
        entities.Add(c, new Visual { Name = "c" });

        entities.Destroy(a);

        Assert.Equal((2, 7), (entities.Read<Number>(b).Value, entities.Buffer<Item>(b)[0].Value));
        Assert.Equal((3, 8, "c"), (entities.Read<Number>(c).Value, entities.Buffer<Item>(c)[0].Value, entities.Read<Visual>(c).Name));
    }

    [Fact]
    public void AnOldHandleNamesNothing()
    {
        var old = Numbered(1);
        entities.Destroy(old);
        var successor = Numbered(2);

        // The successor gets the same index, so the index alone can't tell the two handles apart.
        // Destroy and Remove through the old one must therefore leave the successor's 2 untouched.
        Assert.Equal(old.Index, successor.Index);
        Assert.False(entities.Exists(old) || entities.Has<Number>(old) || entities.TryRead<Number>(old, out _));
        Assert.Throws<InvalidOperationException>(() => entities.Read<Number>(old));
        entities.Destroy(old);
        entities.Remove<Number>(old);
        Assert.Equal(2, entities.Read<Number>(successor).Value);
        Assert.False(entities.Exists(Entity.Null));
    }

    [Fact]
    public void AddingAgainOverwrites()
    {
        var entity = Numbered(1);
        entities.Add(entity, new Number { Value = 5 });
        // Without a value, adding a component that is already there changes nothing: the 5 stays
        // and isn't reset to 0.
        entities.Add<Number>(entity);

        Assert.Equal(5, entities.Read<Number>(entity).Value);
    }

    [Fact]
    public void AValueCanBeCopiedFromAnEntityThatMovesMeanwhile()
    {
        var (first, last) = (Numbered(1), Numbered(9));
        // With Number gone, the Add below has to change the structure instead of overwriting. The
        // Tag keeps last in another set of components than the one first returns to.
        entities.Remove<Number>(first);
        entities.Add<Tag>(last);

        entities.Add(first, entities.Read<Number>(last));

        Assert.Equal(9, entities.Read<Number>(first).Value);
    }

    [Fact]
    public void CleanupComponentsOutliveTheirEntity()
    {
        // Matches only what is left of a destroyed entity: while it lives it has both components,
        // and after Destroy just the Mark.
        var remains = entities.Query<Mark>().Without<Number>();
        var entity = Numbered(1);
        entities.Add(entity, new Mark { Id = 5 });

        entities.Destroy(entity);
        // A second Destroy does nothing to the remains; the Mark still reads 5 afterwards.
        entities.Destroy(entity);

        Assert.Equal(entity, Assert.Single(remains.ToArray()));
        Assert.Equal(5, entities.Read<Mark>(entity).Id);
        Assert.Throws<InvalidOperationException>(() => entities.Add<Number>(entity));

        // Taking the last cleanup component from a destroyed entity ends it for good, so its
        // handle is void and the count falls to 0.
        entities.Remove<Mark>(remains);

        Assert.False(entities.Exists(entity));
        Assert.Equal(0, entities.Count);
    }

    [Fact]
    public void ALivingEntitySurvivesTheLossOfItsLastComponent()
    {
        var entity = entities.Create();
        entities.Add<Mark>(entity);
        entities.Remove<Mark>(entity);

        // Only a destroyed entity disappears with its last component; one that was never destroyed
        // lives on empty.
        Assert.True(entities.Exists(entity));
    }

    [Fact]
    public void TemplatesAreOnlyInstantiatedFrom()
    {
        var numbers = entities.Query<Number>();
        var template = Numbered(4);
        entities.Add<Template>(template);
        entities.Add<Mark>(template);
        entities.AddBuffer<Item>(template).Add(new Item { Value = 1 });
        Assert.True(numbers.IsEmpty);
        // A query sees templates only if it names Template itself, which is why numbers stays
        // empty until the copy exists.
        Assert.Equal(template, entities.Query<Number, Template>().First);

        var copy = entities.Instantiate(template);
        // The copy's element becomes 2 while the template's stays 1, so instantiating copies
        // buffer elements and doesn't share them.
        entities.Buffer<Item>(copy)[0].Value = 2;

        Assert.Equal(copy, Assert.Single(numbers.ToArray()));
        Assert.False(entities.Has<Template>(copy) || entities.Has<Mark>(copy));
        Assert.Equal((4, 1), (entities.Read<Number>(copy).Value, entities.Buffer<Item>(template)[0].Value));
    }

    [Fact]
    public void ASingletonIsTheOnlyOneOfItsKind()
    {
        Assert.False(entities.HasSingleton<Number>());
        Assert.Throws<InvalidOperationException>(() => entities.Singleton<Number>());

        var only = Numbered(3);
        // Singleton gives a reference into the store, so the increment turns the stored 3 into 4.
        entities.Singleton<Number>().Value++;
        Assert.Equal((only, 4), (entities.SingletonEntity<Number>(), entities.Read<Number>(only).Value));

        // The Tag puts the second Number into another set of components; the check for a single
        // match has to count across all sets.
        entities.Add<Tag>(Numbered(1));
        Assert.Throws<InvalidOperationException>(() => entities.SingletonEntity<Number>());
    }

    [Fact]
    public void ARestoredWorldIsTheSavedOneDownToTheNextHandle()
    {
        var kept = Numbered(1);
        entities.AddBuffer<Item>(kept).Add(new Item { Value = 1 });
        // Leaves a freed index behind, so the saved state includes which handle comes next and not
        // just the living entities.
        var freed = Numbered(2);
        entities.Destroy(freed);
        var saved = new EntityManager();
        // Gives the target an entity of its own, which the copy must replace: a leftover would
        // make the count after restoring 2 instead of 1.
        saved.Add<Tag>(saved.Create());
        EntityManager.Copy(entities, saved);
        var next = entities.Create();
        entities.Add(next, new Visual());
        entities.Write<Number>(kept).Value = 2;
        entities.Buffer<Item>(kept).Add(new Item { Value = 2 });

        EntityManager.Copy(saved, entities);

        Assert.Equal(1, entities.Count);
        Assert.Equal((1, 1), (entities.Read<Number>(kept).Value, entities.Buffer<Item>(kept).Count));
        Assert.False(entities.Exists(next));
        // Create gives the same handle as it did right after saving, because the copy also brings
        // back the state that handles are made from.
        Assert.Equal(next, entities.Create());
    }

    private Entity Numbered(int value)
    {
        var entity = entities.Create();
        entities.Add(entity, new Number { Value = value });
        return entity;
    }
}
