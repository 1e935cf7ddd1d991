using System.Numerics;
using Xunit;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>
/// A client computes several ticks before it gives the entities the places of their bodies. Here bodies have gone on alone, as in
/// such a tick: what fights must not look for them where the entities still are.
/// </summary>
public class BodyPoseTests : BattleFixture
{
    private readonly Entity vehicle;
    private readonly Entity target;

    public BodyPoseTests()
    {
        vehicle = AddVehicle("buggy", 0, 0);
        target = AddVehicle("scout", 0, 100);
        Mount("turret", vehicle);
        Run(0.5f);
    }

    private World World => Session.SimulationWorld;

    [Fact]
    public void GadgetsAimAndFireFromBodyToBody()
    {
        MoveBody(vehicle, new Vector3(50, 1, 0));
        MoveBody(target, new Vector3(50, 1, 10));
        Entities.Write<VehicleControl>(vehicle).Gadget = true;

        World.System<GadgetSystem>().Update();
        World.System<HcNetEntityPredictionEndEcbs>().Update();

        Assert.Equal(target, Entities.Read<GadgetComponent>(vehicle).Target);
        var shot = Assert.Single(Entities.Query<ProjectileComponent>().ToArray());
        Assert.Equal(50, PositionOf(shot).X, 0.1f);
    }

    [Fact]
    public void ExplosionsReachBodies()
    {
        MoveBody(target, new Vector3(50, 1, 0));

        World.System<ExplosionSystem>().CreateRequester().Request(new ExplosionRequest { Position = new Vector3(50, 1, 1), Radius = 3 });
        World.System<ExplosionSystem>().Update();

        Assert.Equal(target, Assert.Single(World.System<StunnedTargetSystem>().Requests).TargetEntity);
    }

    [Fact]
    public void RocketsTurnToBodies()
    {
        MoveBody(target, new Vector3(50, 20, 0));
        var rocket = Entities.Instantiate(Entities.Query<ProjectileComponent, Template>().ToArray()
            .Single(template => Entities.Read<ProjectileComponent>(template).ProjectileData.Homing));
        Entities.Write<Translation>(rocket).Value = new Vector3(0, 20, 0);
        Entities.Write<ProjectileTargetComponent>(rocket).Value = new HcNetEntityReference(target);

        World.System<ProjectileUpdateSystem>().Update();

        var forward = Entities.Read<Rotation>(rocket).Value.Forward();
        Assert.True(forward.X > 0.1f, $"It flies along {forward}.");
    }

    private void MoveBody(Entity entity, Vector3 position) =>
        Physics.Bodies[Physics.IndexOf(entity)].Pose = new RigidPose(position, Quaternion.Identity);
}
