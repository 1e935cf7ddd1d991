using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A vehicle that looks to the right of the world and climbs by 30 degrees, with a muzzle two metres before it.</summary>
public class GadgetLaunchTests
{
    private static readonly RigidPose Owner = new(new Vector3(0, 5, 0), Quaternion.FromEuler(-30, 90, 0));

    private readonly GadgetProjectileData data = new() { SpawnOffset = new Vector3(0, 0, 2) };

    [Fact]
    public void AShotLeavesAlongTheBarrel() => AssertFlies(new Vector3(0.866f, 0.5f, 0), data, aimPoint: Vector3.Zero);

    [Fact]
    public void ALevelBarrelDoesNotNod() => AssertFlies(Vector3.UnitX, data with { KeepBarrelHorizon = true }, aimPoint: null);

    [Fact]
    public void ABarrelMayBeTurned() =>
        AssertFlies(-Vector3.UnitZ, data with { KeepBarrelHorizon = true, SpawnRotation = Quaternion.FromEuler(0, 90, 0) }, aimPoint: null);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATurretAimsAtItsTarget(bool isLevel)
    {
        var turret = data with { RotationType = GadgetProjectileData.RotationMode.RotateTowardsTarget, KeepBarrelHorizon = isLevel };

        AssertFlies(-Vector3.UnitZ, turret, aimPoint: new Vector3(0, 5, -20));
        AssertFlies(Vector3.UnitX, turret, aimPoint: new Vector3(20, 5, 0));
        AssertFlies(isLevel ? Vector3.UnitX : new Vector3(0.866f, 0.5f, 0), turret, aimPoint: null);
    }

    private static void AssertFlies(Vector3 direction, GadgetProjectileData data, Vector3? aimPoint)
    {
        var pose = GadgetExecutionLogic.GetProjectileSpawnPositionAndRotation(data, Owner, aimPoint);
        Assert.Equal(0, Vector3.Distance(direction, pose.Rotation.Forward()), 1e-3f);
        Assert.Equal(0, Vector3.Distance(Owner.Position + (direction * 2), pose.Position), 1e-2f);
    }
}
