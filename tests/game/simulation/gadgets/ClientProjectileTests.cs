using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Projectiles in the world of a client, which computes ticks again and again until the server has spoken.</summary>
public sealed class ClientProjectileTests : IDisposable
{
    private readonly World world = new("client");
    private readonly Entity projectile;

    public ClientProjectileTests()
    {
        Entities.Add(Entities.Create(), new HcTime { fixedDeltaTime = 0.125f });
        world.GetOrCreate<HcNetClientSystem>();
        world.GetOrCreate<PhysicsBuildSystem>();
        world.GetOrCreate<PhysicsStepSystem>();
        world.GetOrCreate<PhysicsExportSystem>();
        world.GetOrCreate<HcNetPhysicsStepSystem>();
        world.GetOrCreate<HcNetEntityPredictionEndEcbs>();
        world.GetOrCreate<ExplosionSystem>();
        world.GetOrCreate<ProjectileUpdateSystem>();

        projectile = Entities.Create();
        var data = new ProjectileData { MaxLifeTime = 0.2f, Speed = 8 };
        Entities.Add(projectile, new ProjectileComponent { ProjectileData = data, LifeTime = 0.2f });
        Entities.Add<ProjectileOwner>(projectile);
        Entities.Add<ProjectileStunData>(projectile);
        Entities.Add<ProjectileTargetComponent>(projectile);
        Entities.Add<Translation>(projectile);
        Entities.Add(projectile, new Rotation { Value = Quaternion.Identity });
    }

    private EntityManager Entities => world.Entities;

    public void Dispose() => world.Dispose();

    [Fact]
    public void WhatTheServerKnowsExplodesOnceAndWaitsForItsWord()
    {
        Assert.Equal((0, 1), Compute(tick: 11));
        Assert.Equal((1, 2), Compute(tick: 12));
        Assert.Equal((0, 2), Compute(tick: 13, isLast: true));
        Assert.True(Entities.Exists(projectile));
    }

    [Fact]
    public void TheClientsOwnShotBeginsInItsTickAndWaitsAsWell()
    {
        Entities.Add(projectile, new HcNetPredictedEntitySpawn { spawnedTick = 11 });

        Assert.Equal((0, 0), Compute(tick: 10));
        Assert.Equal((0, 1), Compute(tick: 11));
        Assert.Equal((1, 2), Compute(tick: 12));
        Assert.Equal((0, 2), Compute(tick: 13, isLast: true));
        Assert.True(Entities.Exists(projectile));
    }

    /// <summary>Computes a tick and returns the explosions that it asked for and how far the projectile has come.</summary>
    private (int Explosions, float Way) Compute(uint tick, bool isLast = false)
    {
        ref var time = ref Entities.Singleton<HcNetClientTime>();
        (time.currentPredictionTick, time.targetPredictionTick) = (tick, isLast ? tick : tick + 1);
        world.System<ProjectileUpdateSystem>().Update();
        world.System<HcNetEntityPredictionEndEcbs>().Update();
        var explosions = world.System<ExplosionSystem>().Requests;
        var count = explosions.Count;
        explosions.Clear();
        return (count, Entities.TryRead<Translation>(projectile, out var place) ? place.Value.Z : 0);
    }
}
