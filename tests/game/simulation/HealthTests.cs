using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Something with a health of 100 that comes back a second after its death. Steps last a quarter of a second.</summary>
public sealed class HealthTests : SessionFixture
{
    private readonly Entity mortal;

    public HealthTests() : base(SimulationSystemOrder.All)
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<HealthReachedZeroEventSystem>();
            context.RequestSystem<RespawnTimerExpiredEventSystem>();
            context.RequestSystem<HealthSystem>();
            context.RequestSystem<RespawnTimerSystem>().RespawnDuration = 1;
        });
        mortal = Entities.Create();
        Entities.Add(mortal, new HealthComponent { MaxHealth = 100, DamageAccumulated = 95 });
        Entities.Add<RespawnTimerComponent>(mortal);
    }

    private HealthComponent Health => Entities.Read<HealthComponent>(mortal);

    private float RespawnTimer => Entities.Read<RespawnTimerComponent>(mortal).RespawnTimer;

    [Fact]
    public void DamageIsCountedOnceATickAndKillsOnce()
    {
        Hurt(3, source: 7);
        RunFrame();
        Assert.Equal((2, 0.02f, 0), (Health.Health, Health.HealthPercent, RespawnTimer));

        Hurt(3, source: 7);
        Hurt(5, source: 8);
        RunFrame();
        Assert.Equal((106, 0, 8), (Health.DamageAccumulated, Health.Health, Health.DamageSourcePlayerUniqueId));
        Assert.Equal(0.75f, RespawnTimer);

        // Nobody dies twice.
        Hurt(5, source: 9);
        RunFrame();
        Assert.Equal((111, 0.5f), (Health.DamageAccumulated, RespawnTimer));
        Assert.Single(Log, entry => entry.Message.EndsWith("emits HealthReachedZeroEvent. Destroyed by 8", StringComparison.Ordinal));
    }

    private void Hurt(float damage, long source) =>
        HealthComponentUtils.ApplyDamage(ref Entities.Write<HealthComponent>(mortal), new DamageData { DamageValue = damage }, source);
}
