using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A body of mass 2 at a height of 1, in ticks of an eighth of a second.</summary>
public class StunnedTargetTests
{
    private const float DeltaTime = 0.125f;

    private readonly StunnedStateConfiguration stun = new();
    private readonly PhysicsWorld physics = new();
    private StunnableComponent stunnable;
    private PhysicsGravityFactor gravityFactor = new() { Value = 0.5f };

    public StunnedTargetTests()
    {
        stun.FinishLoading("stun", "stun");
        physics.Add(
            new RigidBody { Pose = new RigidPose(Vector3.UnitY, Quaternion.Identity) },
            new BodyVelocity
            {
                Linear = new Vector3(0, -4, 8),
                Angular = Vector3.One,
                InverseMass = 0.5f,
                InverseInertia = new Vector3(0.5f),
            },
            new BodyMotion { InertiaRotation = Quaternion.Identity });
        physics.Build(StaticLevel.Empty);
    }

    [Fact]
    public void AStunBeginsATickLaterAndLastsItsTime()
    {
        StunnedTargetLogic.StartStunTarget(ref stunnable, stun.GetId(), default, Entity.Null);
        Assert.False(stunnable.IsStunned);

        var ticks = 0;
        for (; ticks < 100 && Update(out var hasStarted); ticks++)
        {
            Assert.Equal(ticks == 0, hasStarted);
        }

        Assert.Equal(15, ticks);
        Assert.Equal((0, 0, 1), (stunnable.CurrentStunnedStateId, stunnable.StunnedTimer, gravityFactor.Value));
    }

    [Fact]
    public void AStunWithoutATimeHurtsAndEndsWhatWasBefore()
    {
        stun.stateManagement.duration = 0;
        StunnedTargetLogic.StartStunTarget(ref stunnable, stun.GetId(), default, Entity.Null);

        Assert.False(Update(out var hasStarted));
        Assert.Equal((true, 0, 1), (hasStarted, stunnable.CurrentStunnedStateId, gravityFactor.Value));
    }

    [Fact]
    public void AStunnedVehicleLosesItsSlidingSpeedInTheEnd()
    {
        stun.stateManagement.stopMomentumPercent = 0.5f;
        Act();

        Assert.Equal((1, new Vector3(0, -4, 8 * (1 - (0.5f * DeltaTime / 2)))), (gravityFactor.Value, physics.GetLinearVelocity(0)));
    }

    [Theory]
    [InlineData(1.5f, 2, -1.5f)]
    [InlineData(0, 0.5f, -2)]
    [InlineData(0, 2, -2)]
    public void AFloatingVehicleIsKeptInItsBand(float lowest, float highest, float speed)
    {
        stun.stateManagement.stopMomentumPercent = 0;
        stun.gravityManagement = new()
        {
            gravityFactor = 0.25f,
            verticalVelocityRange = new Vector2(-2, 2.5f),
            heightRange = new Vector2(lowest, highest),
        };
        Act();

        Assert.Equal((0.25f, new Vector3(0, speed, 8)), (gravityFactor.Value, physics.GetLinearVelocity(0)));
    }

    [Fact]
    public void ASpinTakesThePlaceOfTheOldOneOrAddsToIt()
    {
        stun.yawAnimation = new() { speedDegrees = 90, animation = Curve.Constant(1) };
        stun.pitchAnimation = new() { speedDegrees = 90, animation = Curve.Linear(0, 0, 0.5f, 1), absoluteRotation = false };
        Act();

        var quarter = MathF.PI / 2;
        Assert.Equal(0, Vector3.Distance(new Vector3(1 + (quarter / 8), quarter, 1), physics.GetAngularVelocity(0)), 1e-5f);
    }

    private StunnedStatesTable Table() => new(new StunnedStateConfigurationCollection { objectsList = [stun] });

    private bool Update(out bool hasStarted)
    {
        hasStarted = StunnedTargetLogic.UpdateStartStunned(ref stunnable, Table());
        return StunnedTargetLogic.UpdateStunTimer(ref stunnable, ref gravityFactor, DeltaTime);
    }

    /// <summary>Runs the first tick of the stun, of two seconds.</summary>
    private void Act()
    {
        StunnedTargetLogic.StartStunTarget(ref stunnable, stun.GetId(), default, Entity.Null);
        Update(out _);
        StunnedTargetLogic.UpdateStunned(stunnable, ref gravityFactor, Table()[stunnable.CurrentStunnedStateId], new Body(physics, 0), DeltaTime);
    }
}
