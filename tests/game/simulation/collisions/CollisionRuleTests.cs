using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>
/// A vehicle that looks along z and has met something there. Its top speed is 20; others push it back by 2 to 10, up by 1, and stun it
/// for a second at most.
/// </summary>
public sealed class CollisionRuleTests
{
    private const float DeltaTime = 0.1f;

    private static readonly Entity Other = new(1, 1);
    private static readonly Quaternion Back = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    private readonly PhysicsWorld physics = new();

    public CollisionRuleTests()
    {
        var body = new RigidBody { Pose = RigidPose.Identity };
        physics.Add(body, new BodyVelocity { InverseMass = 1 }, new BodyMotion { InertiaRotation = Quaternion.Identity });
        physics.Build(StaticLevel.Empty);
    }

    /// <summary>The level 3 counts one and a half times as much as the one before, and a stun by a gadget takes the advantage away.</summary>
    [Theory]
    [InlineData(KnockBackLevels.Level1, true, false, 0, 0)]
    [InlineData(KnockBackLevels.Level2, true, false, 10, 1)]
    [InlineData(KnockBackLevels.Level3, true, false, 15, 1.5f)]
    [InlineData(KnockBackLevels.Level2, false, false, 1, 0.1f)]
    [InlineData(KnockBackLevels.Level2, false, true, 10, 1)]
    public void WhoIsFacedByTheOtherIsThrownBack(KnockBackLevels level, bool isFaced, bool isStunned, float speed, float stun)
    {
        var status = Meet(level, isFaced ? Back : Quaternion.Identity, mySpeed: 10);
        Update(ref status, level, isStunned: isStunned);

        Assert.Equal(-speed, physics.GetLinearVelocity(0).Z, 1e-4f);
        Assert.Equal(stun, physics.GetLinearVelocity(0).Y, 1e-4f);
        Assert.Equal(stun, status.StunTimer, 1e-4f);
        Assert.Equal((Entity.Null, Other), (status.AgainstVehicle.OtherVehicleEntity, status.AgainstVehicle.ResolvedVehicleEntity));
    }

    [Fact]
    public void AHitTakesASlowOneLessFar()
    {
        var status = Meet(KnockBackLevels.Level2, Back, mySpeed: 2.5f);
        Update(ref status, KnockBackLevels.Level2);

        Assert.Equal(-4, physics.GetLinearVelocity(0).Z, 1e-4f);
    }

    [Fact]
    public void WhoIsStunnedByACollisionSuffersNoOther()
    {
        var status = Meet(KnockBackLevels.Level2, Back, mySpeed: 10);
        status.StunTimer = 0.5f;
        Update(ref status, KnockBackLevels.Level2);

        Assert.Equal(Vector3.Zero, physics.GetLinearVelocity(0));
        Assert.Equal((0.4f, Other), (status.StunTimer, status.AgainstVehicle.ResolvedVehicleEntity));
    }

    /// <summary>A share of its speed that a size class costs, but nothing of it sideways.</summary>
    [Fact]
    public void ACollisionCostsSpeed()
    {
        physics.SetLinearVelocity(0, new Vector3(6, 0, 8));
        var status = Meet(KnockBackLevels.Level1, Back, mySpeed: 8);
        Update(ref status, KnockBackLevels.Level1, SpeedReductionLevels.Level4);

        Assert.Equal(new Vector3(6, 0, 2), physics.GetLinearVelocity(0));
    }

    [Theory]
    [InlineData(14, 0, 0, 0.7f)]
    [InlineData(10, 0, 0, DeltaTime)]
    [InlineData(14, 14, 0, DeltaTime)]
    [InlineData(14, 0, 0.4f, 0)]
    public void OnlyAFastStopAtAnUprightWallStuns(float speed, float speedLeft, float slope, float stun)
    {
        physics.SetLinearVelocity(0, new Vector3(0, 0, speedLeft));
        var status = new VehicleCollisionStatus
        {
            AgainstEnvironment = new CollisionAgainstEnvironment
            {
                EnvironmentEntity = Other,
                Normal = new Vector3(0, slope, -MathF.Sqrt(1 - (slope * slope))),
                MySpeed = new Vector3(0, 0, speed),
                MyRotation = Quaternion.Identity,
            },
        };
        Update(ref status, KnockBackLevels.Level1);

        Assert.Equal(stun, status.StunTimer, 1e-4f);
        Assert.Equal(Other, status.AgainstEnvironment.ResolvedEnvironmentEntity);
    }

    private static VehicleCollisionStatus Meet(KnockBackLevels level, Quaternion otherRotation, float mySpeed) => new()
    {
        AgainstVehicle = new CollisionAgainstVehicle
        {
            OtherVehicleEntity = Other,
            OtherVehicleSize = VehicleSizes.L,
            OtherVehicleKnockBackAgainstMe = level,
            MySpeed = mySpeed,
            DirToCollidedVehicle = Vector3.UnitZ,
            OtherVehicleRotation = otherRotation,
        },
    };

    private void Update(
        ref VehicleCollisionStatus status,
        KnockBackLevels level,
        SpeedReductionLevels speedReduction = SpeedReductionLevels.Level1,
        bool isStunned = false)
    {
        var data = new VehicleCollisionData
        {
            StunTime = 1,
            KnockBackVsVehicle = new KnockBackVsVehicleData
            {
                BackForce = new Vector2(2, 10),
                UpForce = Vector2.One,
                LevelMultiplier = 0.5f,
            },
        };
        data.InteractionsTable.CopyData(new CollisionInteraction
        {
            AgainstSizeCategory = VehicleSizes.L,
            KnockBackLevel = level,
            SpeedReductionLevel = speedReduction,
        });
        VehicleMechanicsStatusUtils.Reset(out var mechanics);
        var driving = new VehicleMechanicsData { Movement = new MovementData { MaxSpeed = 20 } };
        var control = new VehicleControl { Throttle = 1 };
        var vehicle = new CollidingVehicle(
            new Body(physics, 0), in data, in mechanics, in driving, in control, gravityScale: 1, DeltaTime);
        CollisionSystemLogic.UpdateCollision(ref status, vehicle, isStunned, isOtherStunned: false);
        CollisionSystemLogic.OnCollisionResolved(ref status, new Body(physics, 0));
    }
}
