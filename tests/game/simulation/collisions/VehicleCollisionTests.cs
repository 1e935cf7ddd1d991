using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>The game's vehicles against each other and against walls.</summary>
public sealed class VehicleCollisionTests : DrivingFixture
{
    [Fact]
    public void ALightVehicleFliesAndAHeavyOneHardlyMoves()
    {
        var (scout, dozer) = (Place("scout", z: -6, heading: 0, speed: 20), Place("dozer", z: 6, heading: 180, speed: 20));
        Run(0.4f);

        Assert.True(VelocityOf(scout).Z < -5 && VelocityOf(scout).Y > 0.5f, $"{VelocityOf(scout)}");
        Assert.True(CollisionOf(scout).IsStunned);
        Assert.True(VelocityOf(dozer).Z < -10, $"{VelocityOf(dozer)}");
        Assert.False(CollisionOf(dozer).IsStunned);
    }

    [Fact]
    public void WhoRamsASideSuffersLittle()
    {
        var (rammer, rammed) = (Place("buggy", z: -6, heading: 0, speed: 20), Place("buggy", z: 0, heading: 90, speed: 0));
        Run(0.4f);

        Assert.True(CollisionOf(rammed).StunTimer > 0.5f);
        Assert.InRange(CollisionOf(rammer).StunTimer, -0.1f, 0.1f);
        Assert.True(VelocityOf(rammed).Z > 6, $"{VelocityOf(rammed)}");
    }

    [Theory]
    [InlineData(0, 30, true)]
    [InlineData(0, 16, false)]
    [InlineData(60, 30, false)]
    public void FastAndNoseFirstAWallThrowsOneBack(float heading, float speed, bool throwsBack)
    {
        AddWall(z: 5);
        var vehicle = Place("buggy", z: 0, heading, speed);
        Run(0.3f);

        Assert.Equal(throwsBack, CollisionOf(vehicle).StunTimer > 0.2f);
        Assert.Equal(throwsBack, VelocityOf(vehicle).Z < -4);
    }

    [Fact]
    public void AVehicleSlidesAlongAWallAndTurnsAlongIt()
    {
        AddWall(z: 3);
        var vehicle = Place("buggy", z: 0, heading: 30, speed: 12);
        Run(1.5f);

        Assert.True(VelocityOf(vehicle).X > 10, $"{VelocityOf(vehicle)}");
        Assert.True(Entities.Read<Rotation>(vehicle).Value.Forward().X > 0.95f);
    }

    [Fact]
    public void NobodyBumpsIntoTheGround()
    {
        var vehicle = Place("buggy", z: 0, heading: 0, speed: 10);
        Entities.Write<Translation>(vehicle).Value.Y = 6;
        Run(2);

        Assert.False(CollisionOf(vehicle).IsStunned);
        Assert.True(VelocityOf(vehicle).Z > 5);
    }

    private void AddWall(float z) =>
        AddBox(new Vector3(0, 5, z + 5), new Vector3(200, 10, 10), new CollisionFilter((uint)PhysicsCategories.Level, ~0u));

    private Entity Place(string name, float z, float heading, float speed)
    {
        var template = Load<HcSerializedPrefab>($"templates/vehicles/{name}").LoadIntoWorld(Session.SimulationWorld)[0];
        var vehicle = Entities.Instantiate(template);
        var rotation = Quaternion.AboutAxis(Vector3.UnitY, heading);
        var height = -Entities.Read<VehicleMechanicsData>(vehicle).Movement.SpawnPositionAnchor.Y;
        Entities.Write<Translation>(vehicle).Value = new Vector3(0, height, z);
        Entities.Write<Rotation>(vehicle).Value = rotation;
        Entities.Write<PhysicsVelocity>(vehicle).Linear = rotation.Forward() * speed;
        Entities.Write<VehicleMechanicsStatus>(vehicle).ThrottleDirection = 1;
        Entities.Write<VehicleControl>(vehicle) = new VehicleControl { Throttle = speed > 0 ? 1 : 0 };
        return vehicle;
    }

    private VehicleCollisionStatus CollisionOf(Entity vehicle) => Entities.Read<VehicleCollisionStatus>(vehicle);
}
