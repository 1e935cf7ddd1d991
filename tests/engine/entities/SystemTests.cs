/*
 * Checks how a world orders, runs, stops and ends its systems. The systems are small nested
 * classes that note what happens to them or misbehave on purpose. Grouped creates them and puts
 * them into the simulation group, whose Update drives them, while other tests call Update on a
 * system directly. Failures inside systems reach the log and not the caller, so ErrorsOf gathers
 * log entries for the tests to count.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class SystemTests
{
    [Fact]
    public void DeclarationsComeFirstThenThePublishedOrder()
    {
        // The published order is Third, Second, First, Fourth, but Second has to wait for First by
        // its own attribute and for Fourth by Fourth's. That gives Third, First, Fourth, Second.
        // Unlisted isn't in the published order and comes last, although it is added first.
        using var world = new World("order", [typeof(Third), typeof(Second), typeof(First), typeof(Fourth)]);
        var group = Grouped(world, typeof(Unlisted), typeof(Second), typeof(First), typeof(Fourth), typeof(Third));

        Assert.Equal(["Third", "First", "Fourth", "Second", "Unlisted"], group.Members.Select(member => member.ToString()));
    }

    [Fact]
    public void ASystemRunsWhileOneOfItsQueriesMatches()
    {
        using var world = new World("run");
        var system = world.GetOrCreate<Diary>();
        // Neither a Number nor a Tag exists yet, so the system doesn't even start.
        system.Update();
        Assert.Empty(system.Entries);

        var entity = world.Entities.Create();
        world.Entities.Add<Number>(entity);
        system.Update();
        system.Update();
        world.Entities.Remove<Number>(entity);
        // The first update without a match writes "stop"; the next finds the system already
        // stopped and writes nothing.
        system.Update();
        system.Update();
        // A match in the second query is enough to start again, but not while the system is
        // disabled. As it is stopped already, the disabled update adds no second "stop".
        world.Entities.Add<Tag>(entity);
        system.Enabled = false;
        system.Update();
        system.Enabled = true;
        system.Update();
        // Destroying a running system stops it first, hence "stop" before "destroy". The update
        // after that is ignored.
        world.Destroy(system);
        system.Update();

        Assert.Equal(["start", "update", "update", "stop", "start", "update", "stop", "destroy"], system.Entries);
    }

    [Fact]
    public void ASystemSeesOnlyTheChangesOfOthers()
    {
        using var world = new World("changes");
        var entity = world.Entities.Create();
        world.Entities.Add<Number>(entity);
        var system = world.GetOrCreate<Watcher>();
        system.Update();
        // The watcher wrote to Number itself during the first update. Its own write must not count
        // as news, so the second update leaves Changes at 1.
        system.Update();
        Assert.Equal(1, system.Changes);

        world.Entities.Write<Number>(entity).Value = 5;
        system.Update();
        system.Update();
        Assert.Equal(2, system.Changes);
    }

    [Fact]
    public void ADestroyedSystemLeavesItsGroupsEvenWhileTheyRun()
    {
        using var world = new World("destroy");
        var group = Grouped(world, typeof(Killer), typeof(Diary));
        world.Entities.Add<Number>(world.Entities.Create());
        // Fetched before the update, because afterwards the world no longer finds it.
        var diary = world.System<Diary>();

        group.Update();

        // Killer runs first and destroys Diary before its turn. Diary had a match but never
        // started, so there is no "start" and no "stop", only "destroy".
        Assert.Equal(["destroy"], diary.Entries);
        Assert.Null(world.Find<Diary>());
        Assert.Single(group.Members);
    }

    [Fact]
    public void AWorldEndsItsNewestSystemsFirstAndAllOfThem()
    {
        // Has no using, since the test disposes the world itself and looks at it afterwards.
        var world = new World("end");
        var log = new List<string>();
        world.GetOrCreate<First>().Ended = () => log.Add("first");
        world.GetOrCreate<Third>().Ended = () => throw new InvalidOperationException("third");
        // Created last, so it ends first and can still find First, the oldest. Third throws
        // between the two, and First must be ended regardless.
        world.GetOrCreate<Fourth>().Ended = () => log.Add($"fourth, first is {(world.Find<First>() is null ? "gone" : "there")}");
        var entity = world.Entities.Create();
        // A cleanup component would outlive an ordinary Destroy; the end of the world has to take
        // the entity away even so.
        world.Entities.Add<Mark>(entity);
        var errors = ErrorsOf(world.Dispose);

        Assert.Equal(["fourth, first is there", "first"], log);
        Assert.Equal("third", Assert.Single(errors).Exception!.Message);
        Assert.True(world.IsDisposed);
        Assert.False(world.Entities.Exists(entity));
        Assert.Throws<ObjectDisposedException>(() => world.GetOrCreate<First>());
    }

    [Fact]
    public void AFailingSystemStopsNobodyElse()
    {
        using var world = new World("failure");
        var group = Grouped(world, typeof(Failing), typeof(Diary));
        world.Entities.Add<Number>(world.Entities.Create());
        var failing = world.System<Failing>();

        var errors = ErrorsOf(() =>
        {
            group.Update();
            group.Update();
            failing.Fails = false;
            group.Update();
            failing.Fails = true;
            group.Update();
        });

        Assert.Equal(["start", "update", "update", "update", "update"], world.System<Diary>().Entries);
        // Of the three failures only two are logged: the second follows directly on the first and
        // is kept quiet, while the success in the third update makes the fourth one news again.
        // Diary runs all four times.
        Assert.Equal(2, errors.Count);
        Assert.Contains("Failing", errors[0].Message, StringComparison.Ordinal);
    }

    private static SystemGroup Grouped(World world, params Type[] members)
    {
        var group = world.GetOrCreate<SimulationGroup>();
        foreach (var member in members)
        {
            // Adds in the order given, which the ordering test relies on to differ from the order
            // it expects.
            group.Add(world.GetOrCreate(member));
        }

        return group;
    }

    private static List<LogEntry> ErrorsOf(Action action)
    {
        var errors = new List<LogEntry>();
        // Takes every entry the event passes on, without looking at its level. The finally block
        // unsubscribes even when the action throws, so later tests on this thread don't feed the
        // list.
        EngineLog.WrittenOnThisThread += errors.Add;
        try
        {
            action();
        }
        finally
        {
            EngineLog.WrittenOnThisThread -= errors.Add;
        }

        return errors;
    }

    /// <summary>
    /// Does nothing when updated and calls Ended while it is being destroyed, so a callback that
    /// throws makes the destruction itself fail.
    /// </summary>
    private abstract class Quiet(World world) : EntitySystem(world)
    {
        public Action? Ended { get; set; }

        protected override void OnUpdate()
        {
        }

        protected override void OnDestroy() => Ended?.Invoke();
    }

    private sealed class First(World world) : Quiet(world);

    [UpdateAfter<First>]
    private sealed class Second(World world) : Quiet(world);

    private sealed class Third(World world) : Quiet(world);

    [UpdateBefore<Second>]
    private sealed class Fourth(World world) : Quiet(world);

    private sealed class Unlisted(World world) : Quiet(world);

    private sealed class Killer(World world) : EntitySystem(world)
    {
        protected override void OnUpdate() => World.Destroy(World.System<Diary>());
    }

    private sealed class Failing(World world) : EntitySystem(world)
    {
        public bool Fails { get; set; } = true;

        protected override void OnUpdate()
        {
            if (Fails)
            {
                throw new InvalidOperationException("on purpose");
            }
        }
    }

    private sealed class Watcher(World world) : EntitySystem(world)
    {
        private readonly Query numbers = world.Query<Number>();

        public int Changes { get; private set; }

        protected override void OnUpdate()
        {
            if (numbers.HasChanged<Number>(LastVersion))
            {
                Changes++;
                // Writes after the check, and to the very component it watches. If that counted as
                // a change, every later update would raise Changes again. Singleton needs exactly
                // one Number to exist.
                Entities.Singleton<Number>().Value++;
            }
        }
    }

    private sealed class Diary(World world) : EntitySystem(world)
    {
        private readonly Query numbers = world.Query<Number>();
        private readonly Query tags = world.Query<Tag>();

        public List<string> Entries { get; } = [];

        protected override void OnStartRunning() => Entries.Add("start");

        /// <summary>
        /// "idle" would reveal an update without a match in either query; no expected list contains
        /// it.
        /// </summary>
        protected override void OnUpdate() => Entries.Add(numbers.IsEmpty && tags.IsEmpty ? "idle" : "update");

        protected override void OnStopRunning() => Entries.Add("stop");

        protected override void OnDestroy() => Entries.Add("destroy");
    }
}
