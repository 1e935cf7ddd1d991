using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

public class VehicleDeathTests : BattleFixture
{
    public VehicleDeathTests() => Session.QueueWorldModifier((_, context) =>
    {
        context.RequestSystem<VehicleDeathSystem>();
        context.RequestSystem<VehiclePhysicsFreezeSystem>();
    });

    [Theory]
    [InlineData(0, false)]
    [InlineData(5, true)]
    [InlineData(5.01f, false)]
    public void ADeadVehicleIsGoneShortlyBeforeItComesBack(float respawnTimer, bool isGone)
    {
        var vehicle = AddVehicle("scout", 0, 0);
        Entities.Write<PhysicsVelocity>(vehicle).Linear = new Vector3(0, 0, 10);
        Entities.Write<StunnableComponent>(vehicle) = new StunnableComponent { CurrentStunnedStateId = 1, StunnedTimer = 1 };
        Entities.Write<RespawnTimerComponent>(vehicle).RespawnTimer = respawnTimer;
        Run(DeltaTime * 2);

        Assert.Equal(isGone, Entities.Read<VehiclePhysicsFreeze>(vehicle).Value);
        Assert.Equal(isGone, Entities.Read<InvisibleComponent>(vehicle).Value);
        Assert.Equal((!isGone, isGone), (Entities.Read<StunnableComponent>(vehicle).IsStunned, PositionOf(vehicle).Z == 0));

        // It touches nothing, but is there again as soon as it is released.
        Assert.Equal(isGone, Physics.Bodies[Physics.IndexOf(vehicle)].Collider is null);
        Entities.Write<RespawnTimerComponent>(vehicle).RespawnTimer = 0;
        Entities.Write<VehiclePhysicsFreeze>(vehicle).Value = false;
        Run(DeltaTime);
        Assert.NotNull(Physics.Bodies[Physics.IndexOf(vehicle)].Collider);
    }
}
