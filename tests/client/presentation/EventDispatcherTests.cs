using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What is told of the changes between ticks.</summary>
public sealed class EventDispatcherTests
{
    private readonly List<string> told = [];

    [Fact]
    public void AStunThatReplacesAnotherEndsItFirst()
    {
        var stuns = new StunnedStateEventDispatcher();
        stuns.OnStartStunnedState += id => told.Add($"start {id}");
        stuns.OnUpdateStunnedState += (id, timer) => told.Add($"{id} for {timer}");
        stuns.OnEndStunnedState += id => told.Add($"end {id}");
        foreach (var (id, timer) in new[] { (1, 0f), (1, 2f), (2, 3f), (2, 0f) })
        {
            stuns.ProcessNextTargetState(new StunnableComponent { CurrentStunnedStateId = id, StunnedTimer = timer });
        }

        Assert.Equal(["start 1", "1 for 2", "end 1", "start 2", "2 for 3", "end 2"], told);
    }

    [Fact]
    public void ADeathNamesWhoCausedIt()
    {
        var health = new HealthEventDispatcher();
        health.OnDeadStart += killer => told.Add($"dead by {killer}");
        health.OnDeadFinish += () => told.Add("back");
        health.OnHealthChanged += percent => told.Add($"{percent}");
        foreach (var damage in new[] { 0f, 25, 25, 100, 0 })
        {
            health.ProcessNextHealthState(
                new HealthComponent { MaxHealth = 100, DamageAccumulated = damage, DamageSourcePlayerUniqueId = 9 });
        }

        Assert.Equal(["1", "0.75", "dead by 9", "0", "back", "1"], told);
    }

    /// <summary>Each case is the stun timer and the vehicle that was hit, tick by tick.</summary>
    [Theory]
    [InlineData(1, 0.04f, 1, 0.3f, 2)]
    [InlineData(1, 0.5f, 1, 0.4f, 1)]
    [InlineData(1, 0.5f, 1, 0.4f, 2)]
    [InlineData(0, 0.04f, 1, 0f, 0)]
    public void AHardHitIsToldOnce(int hits, float firstStun, int firstVehicle, float secondStun, int secondVehicle)
    {
        var collisions = new VehicleCollisionEventDispatcher();
        collisions.OnCollision += () => told.Add("hit");
        foreach (var (stun, vehicle) in new[] { (firstStun, firstVehicle), (secondStun, secondVehicle) })
        {
            var against = new CollisionAgainstVehicle { ResolvedVehicleEntity = vehicle == 0 ? Entity.Null : new Entity(vehicle, 1) };
            collisions.ProcessNextVehicleStatus(default, new VehicleCollisionStatus { StunTimer = stun, AgainstVehicle = against });
        }

        Assert.Equal(hits, told.Count);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(1.2f, true)]
    public void OnlyALongFlightEndsInALanding(float airTime, bool isTold)
    {
        var flight = new VehicleCollisionEventDispatcher(new VehicleMechanicsStatus { AirTimer = airTime });
        flight.OnLand += time => told.Add($"landed after {time}");
        flight.ProcessNextVehicleStatus(new VehicleMechanicsStatus { IsOnGround = true }, default);
        Assert.Equal(isTold ? [$"landed after {airTime}"] : [], told);
    }

    /// <summary>A gadget with a single shot is never seen active: between two ticks it is fired and cools down.</summary>
    [Fact]
    public void AShotBetweenTwoTicksIsToldWhole()
    {
        var gadget = new GadgetEventDispatcher();
        gadget.OnSetGadgetConfigData += data => told.Add($"cools {data.Cooldown}");
        gadget.OnStartActivation += () => told.Add("start");
        gadget.OnUpdateActivation += percent => told.Add($"active {percent}");
        gadget.OnGadgetExecuted += () => told.Add("shot");
        gadget.OnStopActivation += () => told.Add("stop");
        gadget.OnStartCooldown += () => told.Add("cooldown");
        gadget.OnUpdateCooldown += percent => told.Add($"{percent}");
        gadget.OnStopCooldown += () => told.Add("ready");
        var data = new GadgetData { NumShoots = 2, Cooldown = 4 };
        gadget.ProcessNextGadgetState(new GadgetComponent { GadgetData = data });
        Assert.Empty(told);

        foreach (var (cooldown, shots) in new[] { (0f, 0), (4, 0), (1, 0), (0, 0), (0, 1), (4, 0) })
        {
            gadget.ProcessNextGadgetState(new GadgetComponent { GadgetData = data, CooldownTime = cooldown, NumShoots = shots });
        }

        string[] single = ["cools 4", "start", "shot", "stop", "cooldown", "1", "0.25", "ready"];
        Assert.Equal([.. single, "start", "active 0", "shot", "shot", "stop", "cooldown", "1"], told);
    }

    /// <summary>Who holds his trigger shoots as soon as he can, and a slow frame skips that moment. Corrections are smaller.</summary>
    [Fact]
    public void AShotIsToldThoughNoFrameHasSeenTheGadgetReady()
    {
        var data = new GadgetData { NumShoots = 1, Cooldown = 4 };
        var gadget = new GadgetEventDispatcher(new GadgetComponent { GadgetData = data, CooldownTime = 0.1f });
        gadget.OnGadgetExecuted += () => told.Add("shot");
        gadget.ProcessNextFrame(new GadgetComponent { GadgetData = data, CooldownTime = 0.2f });
        Assert.Empty(told);

        gadget.ProcessNextFrame(new GadgetComponent { GadgetData = data, CooldownTime = 3.9f });
        Assert.Equal(["shot"], told);
    }
}
