/*
 * Covers how queries are walked and how they report change, against four entities numbered 1 to 4.
 * Rows, chunks and copied entity lists are three ways through the same matches: the first two look
 * at live storage, while a copy stays valid when the structure changes. Change detection compares
 * the versions of writes, arrivals and departures with a version noted earlier.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class QueryTests
{
    private readonly EntityManager entities = new();
    private readonly Query numbers;

    public QueryTests()
    {
        numbers = entities.Query<Number>();
        for (var value = 1; value <= 4; value++)
        {
            entities.Add(entities.Create(), new Number { Value = value });
        }
    }

    [Fact]
    public void RowsAndChunksShowTheSameValues()
    {
        // Splits the matches into one entity with Tag and three without, so both loops must cross
        // from one set of components to the other. The first holds 1 and becomes 100, the others
        // 20, 30 and 40.
        entities.Add<Tag>(numbers.First);
        foreach (var row in numbers)
        {
            row.Write<Number>().Value *= row.Has<Tag>() ? 100 : 10;
        }

        var sum = 0;
        foreach (var chunk in numbers.Chunks)
        {
            foreach (var number in chunk.Read<Number>())
            {
                sum += number.Value;
            }
        }

        Assert.Equal(100 + 20 + 30 + 40, sum);
        Assert.Equal(3, numbers.Count - entities.Query<Number, Tag>().Count);
        Assert.Equal(3, entities.Query<Number>().Without<Tag>().Count);
    }

    [Fact]
    public void ALoopNoticesAChangeOfStructure()
    {
        var error = Assert.Throws<InvalidOperationException>(() =>
        {
            foreach (var row in numbers)
            {
                entities.Destroy(row.Entity);
            }
        });

        // The message has to point to CopyEntities, the way to change structure while looping.
        Assert.Contains("CopyEntities", error.Message, StringComparison.Ordinal);
    }

    [Fact]
    public void ALoopOverCopiesMayChangeAnything()
    {
        foreach (var entity in numbers.CopyEntities())
        {
            entities.Add<Tag>(entity);
            // The new entities carry only Tag, so they match neither Number query. Destroying the
            // four numbered ones then leaves exactly these four.
            entities.Add<Tag>(entities.Create());
        }

        Assert.Equal(4, entities.Query<Number, Tag>().Count);
        entities.Destroy(numbers);
        Assert.Equal(4, entities.Count);
    }

    [Fact]
    public void ACopyServesOneLoop()
    {
        var copy = numbers.CopyEntities();
        var count = 0;
        foreach (var _ in copy)
        {
            count++;
        }

        Assert.Equal(4, count);
        try
        {
            copy.GetEnumerator();
            // Fail throws xUnit's own exception, which the catch below lets through, so the test
            // passes only if the second enumeration is refused.
            Assert.Fail("The array may already serve somebody else.");
        }
        catch (InvalidOperationException)
        {
        }
    }

    [Fact]
    public void ChangesAreWritesArrivalsAndDepartures()
    {
        // The steps share one manager and build on each other: the matches go from 4 to 5 with the
        // arrival, then to 4, 3 and finally 0. The loss of all must come last, since the others
        // need a first match.
        var steps = new (string What, bool Changes, Action<EntityManager> Do)[]
        {
            ("nothing", false, _ => { }),
            ("reading", false, world => world.Read<Number>(numbers.First)),
            ("another entity", false, world => world.Add<Tag>(world.Create())),
            ("writing", true, world => world.Write<Number>(numbers.First).Value++),
            ("an arrival", true, world => world.Add<Number>(world.Create())),
            ("a removal", true, world => world.Remove<Number>(numbers.First)),
            ("a destruction", true, world => world.Destroy(numbers.First)),
            ("the loss of all", true, world => world.Destroy(numbers)),
        };
        foreach (var (what, changes, act) in steps)
        {
            var before = entities.Version;
            // Moves the version on after noting it, so that what the step does counts as later
            // than before, while the changes of earlier steps don't.
            entities.NextVersion();
            act(entities);
            Assert.True(changes == numbers.HasChanged<Number>(before), what);
        }
    }
}
