using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public sealed class CoinSpawnTests : SessionFixture
{
    private readonly Query coins;

    public CoinSpawnTests() : base(SimulationSystemOrder.All)
    {
        coins = Entities.Query<CollectableComponent, Translation>();
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) => context.RequestSystem<CoinSpawnSystem>().Seed(5));
        var template = Entities.Create();
        Entities.Add<Template>(template);
        Entities.Add<CoinEntity>(template);
        Entities.Add<CollectableComponent>(template);
        Entities.Add<Translation>(template);
    }

    [Fact]
    public void CoinsFillTheLevelOneATick()
    {
        // A level may come late.
        RunFrame();
        Assert.True(coins.IsEmpty);
        for (var x = 0; x < 5; x++)
        {
            var point = Entities.Create();
            Entities.Add<CoinSpawnPointComponent>(point);
            Entities.Add(point, new Translation { Value = new Vector3(x, 0, 0) });
        }

        for (var count = 1; count <= 5; count++)
        {
            RunFrame();
            Assert.Equal(count, coins.Count);
        }

        RunFrame();
        Assert.Equal([0, 1, 2, 3, 4], Places());

        // One that is carried leaves its place, but counts until it is delivered.
        var taken = coins.First;
        var place = Entities.Read<Translation>(taken).Value;
        Entities.Write<CollectableComponent>(taken).state = CollectableState.Collected;
        RunFrame();
        Assert.Equal(5, coins.Count);
        Entities.Write<CollectableComponent>(taken).state = CollectableState.Deposited;
        RunFrame();
        RunFrame();
        Assert.Equal(6, coins.Count);
        Assert.Equal(2, Places().Count(x => x == place.X));
    }

    [Fact]
    public void OneThatLiesThereKeepsOthersAway()
    {
        var point = Entities.Create();
        Entities.Add<CoinSpawnPointComponent>(point);
        Entities.Add<Translation>(point);
        var other = Entities.Create();
        Entities.Add<CoinSpawnPointComponent>(other);
        Entities.Add(other, new Translation { Value = new Vector3(8, 0, 0) });
        var lying = Entities.Create();
        Entities.Add<CollectableComponent>(lying);
        Entities.Add(lying, new Translation { Value = new Vector3(0.05f, 10, 0) });
        RunFrame();
        RunFrame();

        Assert.Equal([0.05f, 8], Places());
    }

    private float[] Places()
    {
        var places = new List<float>();
        foreach (var coin in coins)
        {
            places.Add(coin.Read<Translation>().Value.X);
        }

        places.Sort();
        return [.. places];
    }
}
