using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Coins of a reach of 6, collectors and drop zones in a world without gravity. Steps last a quarter of a second.</summary>
public sealed class CollectableTests : SessionFixture
{
    private readonly Entity gamemode;

    public CollectableTests() : base(SimulationSystemOrder.All)
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<CollectableDroppedInZoneEventSystem>();
            context.RequestSystem<CollectablesSystem>();
            context.RequestSystem<CoinDropZoneScoreSystem>();
        });
        Entities.Add(Entities.Create(), new PhysicsSettings { SolverIterations = 1 });
        gamemode = Entities.Create();
        Entities.Add(gamemode, new GamemodeComponent { state = GamemodeState.Playing });
    }

    [Fact]
    public void TheNearestWhoCanTakesACoinWithinReach()
    {
        var (near, far) = (AddCollector(x: -3), AddCollector(x: 4));
        var (stunned, distant) = (AddCollector(x: 1), AddCollector(x: -112));
        Entities.Write<CollectorComponent>(stunned).canCollect = false;
        Stun(stunned, seconds: 1);
        var (coin, second) = (AddCoin(x: 0), AddCoin(x: -1));
        var (reached, unreached) = (AddCoin(x: -106), AddCoin(x: -118.01f));
        RunFrame();

        Assert.Equal([near, near, distant, Entity.Null], new[] { coin, second, reached, unreached }.Select(HolderOf));
        Assert.Equal([2, 0, 0, 1], new[] { near, far, stunned, distant }.Select(CountOf));
        Assert.Equal(CollectableState.Idle, StateOf(unreached));
    }

    [Theory]
    [InlineData(Team.None, true)]
    [InlineData(Team.TeamA, true)]
    [InlineData(Team.TeamB, false)]
    public void ATeamDeliversInItsOwnZoneAndInNobodys(Team zoneTeam, bool delivers)
    {
        var (collector, coin) = (AddCollector(x: 0), AddCoin(x: 0));
        AddCoin(x: 1);
        var zone = AddZone(x: 2, zoneTeam);
        RunFrame();
        Assert.Equal((0, 2), (ScoreOf(zone), CountOf(collector)));

        RunFrame();
        Assert.Equal(delivers ? (2, 0) : (0, 2), (ScoreOf(zone), CountOf(collector)));
        Assert.Equal(delivers ? CollectableState.Deposited : CollectableState.Collected, StateOf(coin));

        // A delivered coin is gone after two seconds.
        RunFrames(7);
        Assert.True(Entities.Exists(coin));
        RunFrame();
        Assert.Equal(!delivers, Entities.Exists(coin));
        Assert.Equal(delivers ? 2 : 0, ScoreOf(zone));
    }

    /// <summary>Zones must not overlap, and a stun may come at any time. A coin has one fate all the same.</summary>
    [Fact]
    public void ACoinScoresOnce()
    {
        var (collector, coin) = (AddCollector(x: 0), AddCoin(x: 0));
        var (zone, overlapping) = (AddZone(x: 1, Team.TeamA), AddZone(x: -1, Team.TeamA));
        RunFrame();
        Stun(collector, seconds: 1);
        RunFrame();
        RunFrame();

        Assert.Equal((1, 0), (ScoreOf(zone), ScoreOf(overlapping)));
        Assert.Equal((CollectableState.Deposited, 0), (StateOf(coin), CountOf(collector)));
    }

    [Fact]
    public void OutsideTheGameNothingScores()
    {
        Entities.Write<GamemodeComponent>(gamemode).state = GamemodeState.Outro;
        var (collector, zone) = (AddCollector(x: 0), AddZone(x: 0, Team.TeamA));
        AddCoin(x: 0);
        RunFrames(3);

        Assert.Equal((0, 0), (ScoreOf(zone), CountOf(collector)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsStunnedOrDeadLosesHisCoinsInARing(bool isStunned)
    {
        var collector = AddCollector(x: 0);
        var coins = new[] { AddCoin(x: 0), AddCoin(x: 1), AddCoin(x: 2), AddCoin(x: 3) };
        RunFrame();
        if (isStunned)
        {
            Stun(collector, seconds: 10);
        }
        else
        {
            Entities.Write<HealthComponent>(collector).DamageAccumulated = 100;
        }

        RunFrame();
        Assert.Equal(0, CountOf(collector));
        Assert.All(coins, coin => Assert.Equal(new Vector3(-1.5f, 1.5f, 0), Entities.Read<Translation>(coin).Value));

        RunFrame();
        var velocities = coins.Select(coin => Entities.Read<PhysicsVelocity>(coin).Linear).ToArray();
        Assert.All([(0, 15), (15, 0), (0, -15), (-15, 0)], ((float X, float Z) way, int index) =>
            Assert.Equal(0, Vector3.Distance(new Vector3(way.X, 12, way.Z), velocities[index]), 1e-4f));

        // For two seconds nobody gets them, however near.
        var other = AddCollector(x: 0);
        foreach (var coin in coins)
        {
            Entities.Write<PhysicsVelocity>(coin) = default;
            Entities.Write<Translation>(coin) = default;
        }

        RunFrames(7);
        Assert.Equal(0, CountOf(other));
        RunFrame();
        Assert.Equal((4, 0), (CountOf(other), CountOf(collector)));
    }

    [Fact]
    public void NoCoinIsDroppedIntoTheFloorAndOneThatFellOutOfTheLevelIsGone()
    {
        var (collector, coin) = (AddCollector(x: 0), AddCoin(x: 0));
        Entities.Write<Rotation>(collector).Value = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        RunFrame();
        Stun(collector, seconds: 10);
        RunFrame();
        Assert.Equal(0, Vector3.Distance(new Vector3(1.5f, 0, 0), Entities.Read<Translation>(coin).Value), 1e-4f);

        Entities.Write<Translation>(coin).Value.Y = -25;
        RunFrame();
        Assert.False(Entities.Exists(coin));
    }

    /// <summary>It can't fly off, but that is no reason to lose the match.</summary>
    [Fact]
    public void ACoinThatNothingMovesIsTakenAndDroppedAsWell()
    {
        var (collector, coin) = (AddCollector(x: 0), AddAt(x: 1));
        Entities.Add(coin, new CollectableComponent { collectionDistance = 6 });
        RunFrame();
        Assert.Equal((collector, 1), (HolderOf(coin), CountOf(collector)));

        Stun(collector, seconds: 10);
        RunFrame();
        RunFrame();
        Assert.Equal((CollectableState.Dropped, -1.5f), (StateOf(coin), Entities.Read<Translation>(coin).Value.X));
    }

    [Fact]
    public void TheCoinsOfWhoLeavesAreFreeWhereHeWas()
    {
        var (collector, coin, second) = (AddCollector(x: 0), AddCoin(x: 0), AddCoin(x: 1));
        RunFrame();
        Entities.Write<Translation>(collector).Value = new Vector3(80, 0, 0);
        RunFrame();

        // Neither who stands where the coins were taken gets them, nor does anybody before they are there.
        var (old, near) = (AddCollector(x: 0), AddCollector(x: 82));
        Entities.Destroy(collector);
        RunFrame();
        Assert.Equal((CollectableState.Idle, Entity.Null), (StateOf(coin), HolderOf(coin)));
        var places = new[] { coin, second }.Select(free => Entities.Read<Translation>(free).Value).ToArray();
        Assert.All(places, place => Assert.InRange(Vector3.Distance(new Vector3(80, 0, 0), place), 0, 1));
        Assert.True(Vector3.Distance(places[0], places[1]) > 1);

        RunFrame();
        Assert.Equal((0, 2), (CountOf(old), CountOf(near)));
    }

    private void RunFrames(int count)
    {
        for (var frame = 0; frame < count; frame++)
        {
            RunFrame();
        }
    }

    private Entity AddAt(float x)
    {
        var entity = Entities.Create();
        Entities.Add(entity, new Translation { Value = new Vector3(x, 0, 0) });
        Entities.Add(entity, new Rotation { Value = Quaternion.Identity });
        return entity;
    }

    private Entity AddCoin(float x)
    {
        var coin = AddAt(x);
        Entities.Add(coin, new CollectableComponent { collectionDistance = 6 });
        Entities.Add<PhysicsVelocity>(coin);
        Entities.Add<HcRigidbodyIndex>(coin);
        return coin;
    }

    private Entity AddCollector(float x)
    {
        var collector = AddAt(x);
        Entities.Add(collector, new CollectorComponent { canCollect = true, collectableDropOffset = new Vector3(-1.5f, 1.5f, 0) });
        Entities.Add(collector, new TeamComponent { Value = Team.TeamA });
        Entities.Add(collector, new HealthComponent { MaxHealth = 100 });
        Entities.Add<StunnableComponent>(collector);
        return collector;
    }

    private Entity AddZone(float x, Team team)
    {
        var zone = AddAt(x);
        Entities.Add<CoinDropZoneEntity>(zone);
        Entities.Add(zone, new CollectableDropZoneComponent { collectionDistance = 2 });
        Entities.Add(zone, new TeamComponent { Value = team });
        Entities.Add<ScoreComponent>(zone);
        return zone;
    }

    private void Stun(Entity collector, float seconds) =>
        Entities.Write<StunnableComponent>(collector) = new StunnableComponent { CurrentStunnedStateId = 1, StunnedTimer = seconds };

    private CollectableState StateOf(Entity coin) => Entities.Read<CollectableComponent>(coin).state;

    private Entity HolderOf(Entity coin) => Entities.Read<CollectableComponent>(coin).collectorEntity.entity;

    private int CountOf(Entity collector) => Entities.Read<CollectorComponent>(collector).collectablesCount;

    private int ScoreOf(Entity zone) => Entities.Read<ScoreComponent>(zone).Value;
}
