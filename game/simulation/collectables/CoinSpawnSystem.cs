using System.Numerics;
using Zell.Clankers.Codecs;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Lets coins appear where the level wants them, one a tick, until there are as many as spawn points.</summary>
public sealed class CoinSpawnSystem(World world) : BaseCoinSpawnSystem(world)
{
    /// <summary>A free coin as near as that to a spawn point lies on it, at whatever height.</summary>
    private const float OccupiedDistance = 0.1f;

    private readonly HcEntityPrefabLocator<CoinEntity> coinPrefabLocator = new(world.Entities);
    private readonly Query spawnPointQuery = world.Query<CoinSpawnPointComponent, Translation>();
    private readonly Query collectableQuery = world.Query<CollectableComponent, Translation>();
    private readonly List<Vector3> coinSpawnPositions = [];
    private readonly List<Vector3> freeSpawnPositions = [];
    private Xorshift random = GeneratorOf((uint)Random.Shared.Next(1, 100_000));

    /// <summary>Makes the places of coins repeat themselves. Without a seed they are different in every match.</summary>
    public void Seed(uint seed) => random = GeneratorOf(seed);

    protected override void OnServerUpdate()
    {
        if (coinSpawnPositions.Count == 0)
        {
            CollectSpawnPositions();
        }

        if (CountActiveCoins() < coinSpawnPositions.Count)
        {
            FindFreeSpawnPositions();
            if (freeSpawnPositions.Count > 0)
            {
                var coin = Barrier.Commands.Instantiate(coinPrefabLocator.GetFirstPrefabEntity());
                var place = freeSpawnPositions[random.NextInt(freeSpawnPositions.Count)];
                Barrier.Commands.Add(coin, new Translation { Value = place });
            }
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        var prefab = coinPrefabLocator.GetFirstPrefabEntity();
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            registrar.RegisterNetEntity(Barrier.Commands, index, Barrier.Commands.Instantiate(prefab));
        }
    }

    private static Xorshift GeneratorOf(uint seed)
    {
        var generator = new Xorshift(seed);
        generator.NextUInt();
        return generator;
    }

    private void CollectSpawnPositions()
    {
        foreach (var point in spawnPointQuery)
        {
            coinSpawnPositions.Add(point.Read<Translation>().Value);
        }
    }

    private int CountActiveCoins()
    {
        var count = 0;
        foreach (var coin in collectableQuery)
        {
            count += coin.Read<CollectableComponent>().state != CollectableState.Deposited ? 1 : 0;
        }

        return count;
    }

    private void FindFreeSpawnPositions()
    {
        freeSpawnPositions.Clear();
        foreach (var position in coinSpawnPositions)
        {
            if (!IsOccupied(position))
            {
                freeSpawnPositions.Add(position);
            }
        }
    }

    private bool IsOccupied(Vector3 position)
    {
        foreach (var coin in collectableQuery)
        {
            var offset = (coin.Read<Translation>().Value - position) with { Y = 0 };
            if (coin.Read<CollectableComponent>().state == CollectableState.Idle && offset.Magnitude() < OccupiedDistance)
            {
                return true;
            }
        }

        return false;
    }
}
