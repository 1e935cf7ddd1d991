using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Simulation;

public class VehicleConfigurationTests
{
    [Fact]
    public void MovementIsConvertedToWhatTheRulesNeed()
    {
        var data = new MovementConfiguration().ToComponentData();

        Assert.Equal((17.5f, 12.5f, 3.5f, 35f), (data.Acceleration, data.ReverseAcceleration, data.Deceleration, data.BrakeDeceleration));
        Assert.Equal(100.49f, data.JumpImpulse, 0.001f);
        Assert.Equal(50.49f, data.TurnJumpImpulse, 0.001f);
        Assert.Equal(2 * MathF.PI, data.TurnSpin180AngularVelocity, 0.0001f);
        Assert.Equal(MathF.PI, data.DriftAngularVelocity, 0.0001f);
        Assert.Equal(4 * MathF.PI, data.AirSpinAngularVelocity, 0.0001f);
    }

    [Fact]
    public void TheTuningToolChangesTwoFigures()
    {
        var movement = new MovementConfiguration();

        movement.OnDeserialize(new TinkerbenchVehicle { ts = 30, acceleration = 10 });

        Assert.Equal((30f, 3f), (movement.maxSpeed, movement.timeToMaxSpeed));
    }

    [Fact]
    public void SpringsPointDownUnlessTheyAreTurned()
    {
        var entities = new EntityManager();
        var vehicle = entities.Create();
        var suspension = new SuspensionConfiguration { supensionPoints = [default, new() { Rotation = new Vector3(90, 0, 0) }] };

        var data = suspension.ToComponentData(vehicle, entities);

        Assert.Equal((2, 2.2f), (data.NumPoints, data.Stiffness));
        Assert.Equal(0.66f, data.Dampening, 0.0001f);
        var points = entities.Buffer<SuspensionPointData>(vehicle);
        Assert.Equal(-Vector3.UnitY, points[0].Direction);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, points[1].Direction) < 0.0001f);
        Assert.Equal(1, entities.Buffer<SuspensionPresentationResult>(vehicle)[1].RaycastHitLengthPercent);
    }

    [Fact]
    public void CollisionRowsFindTheirPlace()
    {
        var strong = new CollisionInteraction
        {
            AgainstSizeCategory = VehicleSizes.L,
            KnockBackLevel = KnockBackLevels.Level3,
            SpeedReductionLevel = SpeedReductionLevels.Level5,
        };
        var configuration = new VehicleCollisionConfiguration { InteractionsTable = [strong with { KnockBackLevel = default }, strong] };
        configuration.knockBackVsVehicle.LevelMultiplier = 1.5f;

        var data = configuration.ToComponentData();

        Assert.Equal(KnockBackLevels.Level3, CollisionDataUtils.GetKnockBackLevelAgainst(data, VehicleSizes.L));
        Assert.Equal(KnockBackLevels.Level1, CollisionDataUtils.GetKnockBackLevelAgainst(data, (VehicleSizes)9));
        Assert.Equal(1, CollisionDataUtils.GetSpeedReductionScaleAgainst(data, VehicleSizes.L));
        var levels = Enum.GetValues<KnockBackLevels>();
        var scales = levels.Select(level => CollisionDataUtils.GetKnockBackScale(data.KnockBackVsVehicle, level));
        Assert.Equal([0, 1, 2.5f], scales);
    }
}
