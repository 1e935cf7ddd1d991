using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>What the vehicles do when they are driven, told by the one whose figures are the plainest.</summary>
public class DrivingTests : DrivingFixture
{
    private readonly Entity vehicle;

    public DrivingTests() => vehicle = AddVehicle("buggy");

    [Fact]
    public void ThrottleAgainstTheMotionBrakesWaitsAndThenGoesTheOtherWay()
    {
        Drive(vehicle, new VehicleControl { Throttle = 1 }, 1.5f);

        // 26 m/s at 35 m/s² are gone after 0.75 s; then the vehicle stands for another half.
        Drive(vehicle, new VehicleControl { Throttle = -1 }, 1.2f);
        Assert.InRange(VelocityOf(vehicle).Z, -0.01f, 1);
        Assert.Equal(1, StatusOf(vehicle).ThrottleDirection);

        Run(1.2f);
        Assert.Equal(-1, StatusOf(vehicle).ThrottleDirection);
        Assert.InRange(VelocityOf(vehicle).Z, -20, -5);
    }

    [Fact]
    public void AHillCostsNoSpeed()
    {
        // High above the level, and rising by one metre in two.
        var (middle, slope) = (new Vector3(0, 200, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitX, -0.4636f));
        var hill = AddBox(middle, new Vector3(100, 2, 100), new CollisionFilter((uint)PhysicsCategories.Level, ~0u));
        Entities.Write<Rotation>(hill).Value = Entities.Write<Rotation>(vehicle).Value = slope;
        Entities.Write<Translation>(vehicle).Value = middle + Vector3.Transform(new Vector3(0, 2, 0), slope);
        Drive(vehicle, new VehicleControl { Brake = true }, 2);
        Assert.Equal(0, VelocityOf(vehicle).Length(), 0.5f);

        Drive(vehicle, new VehicleControl { Throttle = 1 }, 1);
        Assert.Equal(17.5f, VelocityOf(vehicle).Length(), 0.5f);
        Assert.True(VelocityOf(vehicle).Y > 7);
    }

    [Theory]
    [InlineData(PlayerInputActions.Turn90Right, 90)]
    [InlineData(PlayerInputActions.Turn90Left, -90)]
    public void ADriftSwingsAMovingVehicleRound(PlayerInputActions action, float degrees)
    {
        Drive(vehicle, new VehicleControl { Throttle = 1 }, 1);
        Entities.Write<VehicleControl>(vehicle) = new VehicleControl { Actions = action };
        var turned = DegreesTurnedIn(DeltaTime, vehicle);
        Assert.Equal(new Vector3(0, -1, 1), Entities.Read<PhysicsMass>(vehicle).CenterOfMass);

        Entities.Write<VehicleControl>(vehicle) = default;
        turned += DegreesTurnedIn(0.6f, vehicle);
        Assert.Equal(degrees, turned, 3f);
        Assert.Equal(VehicleMechanicsActionStates.None, StatusOf(vehicle).ActionState);
        Assert.Equal(new Vector3(0, -1, 0), Entities.Read<PhysicsMass>(vehicle).CenterOfMass);
    }

    [Fact]
    public void ASnapshotCannotMoveTheCenterOfMass()
    {
        // Snapshots leave it at zero, and a client would drive differently from its server.
        Drive(vehicle, new VehicleControl { Throttle = 1 }, 1);
        Press(vehicle, PlayerInputActions.Turn90Right);
        Run(0.2f);
        var (place, turn) = (PositionOf(vehicle), Entities.Read<Rotation>(vehicle));
        var (motion, status) = (Entities.Read<PhysicsVelocity>(vehicle), StatusOf(vehicle));
        Run(DeltaTime);
        var expected = Entities.Read<PhysicsVelocity>(vehicle);

        Entities.Write<Translation>(vehicle).Value = place;
        Entities.Write<Rotation>(vehicle) = turn;
        Entities.Write<PhysicsVelocity>(vehicle) = motion;
        Entities.Write<VehicleMechanicsStatus>(vehicle) = status;
        Entities.Write<PhysicsMass>(vehicle).CenterOfMass = Vector3.Zero;
        Run(DeltaTime);
        Assert.Equal(expected, Entities.Read<PhysicsVelocity>(vehicle));
    }

    [Fact]
    public void ATurnJumpLandsTheOtherWayRound()
    {
        Press(vehicle, PlayerInputActions.Turn180 | PlayerInputActions.SpinDown);

        Assert.Equal(180, MathF.Abs(DegreesTurnedIn(1.5f, vehicle)), 5f);
        Assert.True(StatusOf(vehicle).IsOnGround);
        Assert.Equal(VehicleMechanicsActionStates.None, StatusOf(vehicle).ActionState);
    }

    [Theory]
    [InlineData(0, 0.07f, 0.117f)]
    [InlineData(200, 0.07f, 0.117f)]
    [InlineData(60, 0.1f, 0.092f)]   // in the tick in which the first one ends
    public void SpinsInTheAirAddUpAndEndWhereTheyShall(float heading, float wait, float timeLeft)
    {
        Entities.Write<Translation>(vehicle).Value.Y = 30;
        Entities.Write<Rotation>(vehicle).Value = Facing(heading);
        Run(0.3f);
        Press(vehicle, PlayerInputActions.Turn90Right);
        Run(wait);
        Press(vehicle, PlayerInputActions.Turn90Right);

        // A quarter turn takes 0.125 s.
        Assert.Equal(timeLeft, StatusOf(vehicle).ActionTime, 0.001f);
        Run(0.3f);
        Assert.Equal(VehicleMechanicsActionStates.None, StatusOf(vehicle).ActionState);
        Assert.Equal(0, Entities.Read<PhysicsVelocity>(vehicle).Angular.Length(), 0.1f);
        Assert.Equal(0, quatExt.Angle(Facing(heading + 180), Entities.Read<Rotation>(vehicle).Value), 1f);
    }

    [Fact]
    public void OnlyTheFirstActionOfAPressCountsAndTheNextPressMustWait()
    {
        Press(vehicle, PlayerInputActions.Jump | PlayerInputActions.Turn180);
        Assert.NotEqual(VehicleMechanicsActionStates.Turn180Jump, StatusOf(vehicle).ActionState);
        var speed = VelocityOf(vehicle).Y;
        Assert.True(speed > 5);

        Press(vehicle, PlayerInputActions.Jump);
        Assert.True(VelocityOf(vehicle).Y < speed);
    }

    [Fact]
    public void AVehicleThrownOnItsSideStandsUpAgain()
    {
        Entities.Write<Translation>(vehicle).Value.Y = 2;
        Entities.Write<Rotation>(vehicle).Value = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 1.4f);

        Run(5);

        Assert.True(Entities.Read<Rotation>(vehicle).Value.Up().Y > 0.99f);
        Assert.Equal(0.82f, PositionOf(vehicle).Y, 0.02f);
    }

    [Fact]
    public void StunsTakeTheWheelButACollisionLeavesTheJump()
    {
        Entities.Write<VehicleCollisionStatus>(vehicle).StunTimer = 1;

        Drive(vehicle, new VehicleControl { Throttle = 1, Actions = PlayerInputActions.Jump }, DeltaTime);

        Assert.Equal(0, VelocityOf(vehicle).Z, 0.01f);
        Assert.True(VelocityOf(vehicle).Y > 5);
    }

    [Fact]
    public void AVolumeChangesHowVehiclesDriveWhileTheyAreInIt()
    {
        var boost = AddBox(
            new Vector3(0, 0.5f, 0), new Vector3(10, 1, 60), new CollisionFilter((uint)PhysicsCategories.Trigger, ~0u), isTrigger: true);
        Entities.Add(boost, new TriggerData { TargetHasToBeOnGround = true, PhysicsModifierToSet = 1 });

        Drive(vehicle, new VehicleControl { Throttle = 1 }, 0.5f);
        Assert.Equal(1u, StatusOf(vehicle).PhysicsModifiers);
        Assert.True(VelocityOf(vehicle).Z > 30);

        Run(1);
        Assert.Equal(0u, StatusOf(vehicle).PhysicsModifiers);
    }

    [Fact]
    public void WhoIsDrivingInATickAllocatesNothing()
    {
        Drive(vehicle, new VehicleControl { Throttle = 1, Steering = 0.5f }, 2);

        Assert.Equal(0, Allocations.Of(() => Run(1)));
    }

    private static Quaternion Facing(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);
}
