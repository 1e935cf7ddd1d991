using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public class GadgetBattleTests : BattleFixture
{
    [Theory]
    [InlineData("pellets", true)]
    [InlineData("rocket", false)]
    [InlineData("bubble", false)]
    [InlineData("pulse", false)]
    [InlineData("turret", true)]
    [InlineData("beam", true)]
    public void EveryGadgetHitsStunsAndCoolsDownAsItsFileSays(string name, bool drivesOn)
    {
        var attacker = AddVehicle("buggy", 0, 0);
        var target = AddVehicle("dozer", 0, 7);
        Mount(name, attacker);
        var player = Entities.Create();
        Entities.Add(player, new HcSimulationPlayer { id = attacker.Index });
        Entities.Add(player, new PlayerConfigComponent { uniquePlayerId = 101 });
        Run(0.5f);

        Entities.Write<VehicleControl>(attacker).Gadget = true;
        for (var tick = 0; tick < 90 && !GadgetOf(attacker).IsInCooldown; tick++)
        {
            Run(DeltaTime);
        }

        Entities.Write<VehicleControl>(attacker).Gadget = false;
        var gadget = GadgetOf(attacker).GadgetData;
        Assert.Equal(gadget.Cooldown, GadgetOf(attacker).CooldownTime);
        Run(0.1f);
        var stun = Entities.Read<StunnableComponent>(target);
        Assert.Equal(gadget.StunnedDataId, stun.CurrentStunnedStateId);
        Assert.Equal(drivesOn, !stun.IsVehicleMechanicsStunned(Session.SimulationWorld.System<StunnedStatesTableSystem>().StunnedStatesTable));
        Assert.Equal(101, Entities.Read<HealthComponent>(target).DamageSourcePlayerUniqueId);

        Run(gadget.Cooldown - 0.2f);
        Assert.True(GadgetOf(attacker).IsInCooldown);
        Run(0.2f);
        Assert.False(GadgetOf(attacker).IsInCooldown);
        var hits = gadget.IsShootingCountBased ? gadget.NumShoots : MathF.Round(gadget.Duration / DeltaTime) + 1;
        Assert.Equal(hits * gadget.DamageData.DamageValue, DamageOf(target), 1e-3f);
        Assert.Equal((0, 0), (DamageOf(attacker), ProjectileCount));
    }

    [Fact]
    public void ShotsAndExplosionsSpareFriends()
    {
        var attacker = AddVehicle("hauler", 0, 0);
        var friend = AddVehicle("scout", 0, 5);
        var enemy = AddVehicle("scout", 3, 6);
        Join(attacker, player: 1, TeamComponent.Team.TeamA);
        Join(friend, player: 2, TeamComponent.Team.TeamA);
        Join(enemy, player: 3, TeamComponent.Team.TeamB);

        Entities.Write<VehicleControl>(attacker).Gadget = true;
        Run(0.2f);
        Mount("pellets", attacker);
        Entities.Write<GadgetComponent>(attacker).CooldownTime = 0;
        Run(0.3f);

        Assert.Equal((0, 0), (DamageOf(attacker), DamageOf(friend)));
        Assert.True(DamageOf(enemy) > 0);
    }

    [Fact]
    public void AGadgetThatCountsHitsLaunchesNothingWithoutATarget()
    {
        var attacker = AddVehicle("buggy", 0, 0);
        Mount("turret", attacker);
        ref var gadget = ref Entities.Write<GadgetComponent>(attacker);
        gadget.GadgetData = gadget.GadgetData with { ShootCountOnSuccessfulHit = true, Duration = 2 };
        Entities.Write<VehicleControl>(attacker).Gadget = true;
        Run(0.5f);
        Assert.Equal((true, 0), (GadgetOf(attacker).IsActive, ProjectileCount));

        AddVehicle("dozer", 0, 25);
        Run(0.2f);
        Assert.True(ProjectileCount > 0);
    }

    [Fact]
    public void AShotThatMeetsNothingEndsInTheAir()
    {
        var template = Entities.Query<ProjectileEntity, Template>().ToArray()
            .Single(found => Entities.Read<ProjectileComponent>(found).ProjectileData is { Speed: 75, TargetDetectionRadius: 0 });
        var pellet = Entities.Instantiate(template);
        Entities.Write<Translation>(pellet).Value = new Vector3(0, 20, 0);

        Run(DeltaTime * 26);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 20, 65), PositionOf(pellet)), 1e-3f);
        Run(DeltaTime);
        Assert.False(Entities.Exists(pellet));
    }

    [Fact]
    public void ABattleAllocatesNothing()
    {
        var vehicles = new[] { AddVehicle("dozer", 0, 0), AddVehicle("scout", 0, 15, heading: 180), AddVehicle("hauler", 5, 5) };
        foreach (var vehicle in vehicles)
        {
            Entities.Write<VehicleControl>(vehicle).Gadget = true;
        }

        Assert.Equal(0, Allocations.Of(() => Run(8)));
    }

    private GadgetComponent GadgetOf(Entity vehicle) => Entities.Read<GadgetComponent>(vehicle);

    private void Join(Entity vehicle, int player, TeamComponent.Team team)
    {
        Entities.Add(vehicle, new HcOwnedByPlayer { playerId = player });
        Entities.Write<TeamComponent>(vehicle).Value = team;
    }
}
