/*
 * Runs a spawn system, a predicted rule, a listener and an event system in a session that has no
 * connection. In a step the spawn system orders one pebble, the rule counts the pebbles, emits an
 * event and orders a marker entity, and the listener counts the events it finds. Entities are made
 * through command buffers, so the counts also show when those are played back. The tests read the
 * lists that the systems keep, and the entities left in the world.
 */
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

/// <summary>The predicted rules in a world without a network, which decides for itself.</summary>
public sealed class LocalPredictionTests : SessionFixture
{
    public LocalPredictionTests()
    {
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<CoinSpawnSystem>();
            context.RequestSystem<CoinRule>();
            context.RequestSystem<CoinListener>();
            // CoinRule and CoinListener both fetch this system from the world, so it has to be
            // requested along with them.
            context.RequestSystem<CoinEvents>();
        });
    }

    [Fact]
    public void ARuleRunsOnceAStepOnWhatTheSpawnSystemsMadeAndItsEventsEndWithTheTick()
    {
        RunFrame();
        RunFrame();
        RunFrame();

        var world = Session.SimulationWorld;
        // Tick 2 sees two pebbles and tick 3 sees three: the pebble ordered in a step exists
        // before the rule of that same step runs.
        Assert.Equal([(1u, 1), (2u, 2), (3u, 3)], world.System<CoinRule>().Ticks);
        // Events that outlived their tick would give 1, 2, 3 instead.
        Assert.Equal([1, 1, 1], world.System<CoinListener>().Heard);
        Assert.Equal(3, world.Entities.Query<Pebble, HcNetEntity, HcNetPredictedEntity>().Count);
        // One marker for each run of the rule. A step computed twice would leave more than three.
        Assert.Equal(3, world.Entities.Query<Counted>().Count);
    }

    [Fact]
    public void TheSystemsGoWithTheirLastRelease()
    {
        // The systems have to exist before their removal can show anything, so one frame runs
        // first.
        RunFrame();
        Session.QueueWorldModifier(new HcRemoveNetworkSimulationSystemsModifier());
        RunFrame();

        Assert.Null(Session.SimulationWorld.Find<HcNetEntityPredictionGroup>());
        Assert.Null(Session.SimulationWorld.Find<HcNetEntitySpawnGroup>());
    }

    private struct Pebble : IComponent;

    private struct Counted : IComponent;

    private struct CoinSnapshot : IHcNetEntitySnapshotData
    {
        public uint Tick { get; set; }
    }

    private struct CoinRequest : IHcNetEntitySpawnRequest<CoinSnapshot>
    {
        public int NetEntId { get; set; }

        public CoinSnapshot Snapshot { get; set; }
    }

    private readonly record struct CoinEvent;

    private sealed class CoinEvents(World world) : HcNetPredictedEventSystem<CoinEvent>(world);

    private sealed class CoinSpawnSystem(World world) : HcNetEntitySpawnSystem<Pebble, CoinRequest, CoinSnapshot>(world)
    {
        public override bool UsesPrediction => true;

        protected override void OnServerUpdate() => HcNetUtility.CreatePredictedNetworkEntity<Pebble>(Barrier.Commands);

        /// <summary>
        /// Nothing to do: this world decides for itself, so its pebbles come from OnServerUpdate.
        /// </summary>
        protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
        {
        }
    }

    [UpdateIn<HcNetEntityPredictionGroup>]
    private sealed class CoinRule(World world) : HcNetPredictionUpdateSystem(world)
    {
        private readonly Query coins = world.Query<Pebble, HcNetEntity>();

        public List<(uint, int)> Ticks { get; } = [];

        protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
        {
            // Without a network the world has the last word on its own state, and -1 stands for
            // having no local player.
            Assert.True(allowEcsStructuralChanges && IsAuthoritative);
            Assert.Equal(-1, LocalPlayerId);
            Ticks.Add((CurrentTick, coins.Count));
            World.System<CoinEvents>().Emit(default);
            Barrier.Commands.Add<Counted>(Barrier.Commands.Create());
        }
    }

    /// <summary>
    /// The order matters: before CoinRule, the listener would not find the event emitted in the
    /// same tick.
    /// </summary>
    [UpdateIn<HcNetEntityPredictionGroup>, UpdateAfter<CoinRule>]
    private sealed class CoinListener(World world) : HcNetPredictionUpdateSystem(world)
    {
        public List<int> Heard { get; } = [];

        protected override void OnPredictionUpdate(bool allowEcsStructuralChanges) =>
            Heard.Add(World.System<CoinEvents>().Events.Length);
    }
}
