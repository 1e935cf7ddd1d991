using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A body of mass 2 that stands four metres along z from where the push comes from, and moves to the right.</summary>
public class ImpulseTests
{
    private readonly PhysicsWorld physics = new();

    public ImpulseTests()
    {
        physics.Add(
            new RigidBody { Pose = new RigidPose(new Vector3(0, 3, 4), Quaternion.Identity) },
            new BodyVelocity { Linear = new Vector3(6, 0, 0), InverseMass = 0.5f },
            new BodyMotion { InertiaRotation = Quaternion.Identity });
        physics.Build(StaticLevel.Empty);
    }

    [Theory]
    [InlineData(5, 9, 1)]
    [InlineData(2, 6, 0.5f)]
    [InlineData(1, 4, 0)]
    [InlineData(0, 0, 0)]
    public void APushIsWeakerFartherAway(float full, float none, float share)
    {
        var range = new Vector2(full, none);
        Push(new ImpulseData { Force = new Vector3(0, 1, 10), Range = range, IgnoreMass = true, CancelInertiaPercent = 1 });

        Assert.Equal(new Vector3(6, 1 * share, 10 * share), physics.GetLinearVelocity(0));
    }

    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 10)]
    public void HeavyTargetsMoveLessUnlessMassIsIgnored(bool ignoreMass, float speed)
    {
        Push(new ImpulseData { Force = new Vector3(0, 0, 10), Range = new Vector2(5, 6), IgnoreMass = ignoreMass });

        Assert.Equal(new Vector3(0, 0, speed), physics.GetLinearVelocity(0));
    }

    [Fact]
    public void APushMayGoTheWayOfTheShot()
    {
        Push(new ImpulseData { Force = new Vector3(0, 0, 10), Range = new Vector2(5, 6), PositionalVsInertialDirection = 1 });

        Assert.Equal(0, Vector3.Distance(new Vector3(5, 0, 0), physics.GetLinearVelocity(0)), 1e-5f);
    }

    private void Push(ImpulseData data) =>
        ImpulseRequestLogic.ProcessImpulse(new ImpulseRequest(data, new Vector3(0, 3, 0), Vector3.UnitX, Entity.Null), new Body(physics, 0));
}
