using System.Numerics;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Physics;

public class CollisionTests
{
    [Fact]
    public void StacksStandStill()
    {
        var playground = new Playground(stacks: 3, others: 0);

        Run(playground, seconds: 6);

        for (var index = 0; index < 15; index++)
        {
            Assert.Equal(Vector3.Zero, playground.World.GetLinearVelocity(index));
            Assert.Equal(0.5f + (index % 5), playground.World.GetPosition(index).Y, 0.05f);
        }
    }

    /// <summary>A step leaves out what lies still, but must notice when something about it changes.</summary>
    [Theory]
    [InlineData("taken away")]
    [InlineData("moved away")]
    [InlineData("out of play")]
    [InlineData("no ground")]
    public void AStackFallsWhenItLosesWhatItStoodOn(string change)
    {
        var playground = new Playground(stacks: 2, others: 0);
        var world = playground.World;
        Run(playground, seconds: 3);
        var standing = playground.Hash();
        playground.Step();
        Assert.Equal(standing, playground.Hash());

        var (bodies, velocities, motions, level) =
            (world.Bodies[..10].ToArray(), world.Velocities.ToArray(), world.Motions.ToArray(), world.Level);
        world.Clear();
        for (var index = change == "taken away" ? 1 : 0; index < 10; index++)
        {
            world.Add(bodies[index], velocities[index], motions[index]);
        }

        world.Build(change == "no ground" ? StaticLevel.Empty : level);
        if (change == "moved away")
        {
            world.Bodies[0].Pose = new RigidPose(new Vector3(9, 0.5f, 0), Quaternion.Identity);
        }
        else if (change == "out of play")
        {
            world.Bodies[0].Collider = null;
        }

        var top = world.DynamicCount - 6;
        Run(playground, seconds: 1);

        Assert.InRange(world.GetPosition(top).Y, -20, 3.6f);
        Assert.Equal(change != "no ground", world.GetPosition(world.DynamicCount - 1).Y > 4.4f);
    }

    [Fact]
    public void FastCarsThatMeetHeadOnStop()
    {
        var playground = new Playground(stacks: 0, others: 0);
        var size = new Vector3(3, 0.8f, 2);
        var left = playground.AddBox(new Vector3(-8, 0.5f, 0), size, 1);
        var right = playground.AddBox(new Vector3(8, 0.5f, 0), size, 1);
        playground.World.Build(playground.World.Level);
        playground.World.SetLinearVelocity(left, new Vector3(29, 0, 0));
        playground.World.SetLinearVelocity(right, new Vector3(-29, 0, 0));

        Run(playground, seconds: 1);

        var gap = playground.World.GetPosition(right).X - playground.World.GetPosition(left).X;
        Assert.InRange(gap, 2.95f, 4);
        Assert.True(playground.World.GetLinearVelocity(left).Length() < 1);
    }

    [Theory]
    [InlineData(11)]
    [InlineData(12)]
    public void NothingFallsThroughTheGround(uint seed)
    {
        var playground = new Playground(seed, stacks: 1);
        var fallen = 0;
        for (var tick = 0; tick < 900; tick++)
        {
            if (tick % 5 == 0)
            {
                playground.Blast();
            }

            playground.Step();
            fallen += playground.ReturnLeavers();
        }

        Assert.Equal(0, fallen);
    }

    [Fact]
    public void ABoxSlidesOverTheInnerEdgesOfAMesh()
    {
        var playground = new Playground(stacks: 0, others: 0);
        var box = playground.World.Add(
            new RigidBody
            {
                Pose = new RigidPose(new Vector3(0.3f, 0.3f, -11), Quaternion.Identity),
                Collider = new Collider { Shapes = [ConvexShape.Box(new Vector3(2, 0.6f, 3))], Friction = 0 },
            },
            new BodyVelocity { Linear = new Vector3(0, 0, 20), InverseMass = 1, InverseInertia = Vector3.One },
            new BodyMotion { InertiaRotation = Quaternion.Identity, GravityFactor = 1 });
        playground.World.Build(playground.World.Level);

        for (var tick = 0; tick < 28; tick++)
        {
            playground.Step();
            Assert.InRange(playground.World.GetLinearVelocity(box).Y, -0.35f, 0.1f);
        }

        Assert.Equal(20, playground.World.GetLinearVelocity(box).Z, 0.1f);
        Assert.True(playground.World.GetAngularVelocity(box).Length() < 0.05f);
    }

    /// <summary>However near it is to the ramp's end when a step begins: its way then leads straight into the face of the landing.</summary>
    [Fact]
    public void AFastBoxSlidesUpARampOntoTheLandingBehindIt()
    {
        var ramp = new ConvexShape(
            [new(-3, 0, 0), new(3, 0, 0), new(-3, 0, 5), new(3, 0, 5), new(-3, 1, 5), new(3, 1, 5)]);
        var landing = ConvexShape.Box(new Vector3(6, 1, 20), new Vector3(0, 0.48f, 15));
        var floor = ConvexShape.Box(new Vector3(40, 1, 80), new Vector3(0, -0.5f, 0));
        var level = new StaticLevel(
            [new RigidBody { Pose = RigidPose.Identity, Collider = new Collider { Shapes = [ramp, landing, floor], Friction = 0 } }]);
        for (var start = 0f; start < 1; start += 0.1f)
        {
            var world = new PhysicsWorld();
            var box = world.Add(
                new RigidBody
                {
                    Pose = new RigidPose(new Vector3(0, 0.6f, start - 6), Quaternion.Identity),
                    Collider = new Collider { Shapes = [ConvexShape.Box(new Vector3(1.4f, 0.6f, 2))], Friction = 0 },
                },
                new BodyVelocity { Linear = new Vector3(0, 0, 30), InverseMass = 1, InverseInertia = Vector3.One },
                new BodyMotion { InertiaRotation = Quaternion.Identity });
            world.Build(level);
            for (var step = 0; world.GetPosition(box).Z < 8; step++)
            {
                Assert.True(step < 100, "It moves, but gets nowhere.");
                world.Step(Playground.DeltaTime, PhysicsSettings.Default);
                Assert.InRange(world.GetLinearVelocity(box).Z, 26, 30.01f);
            }
        }
    }

    [Fact]
    public void ADiscHasNoMoreCornersThanTheGroundCanBear()
    {
        var world = new PhysicsWorld();
        world.Add(
            new RigidBody { Pose = new RigidPose(new Vector3(0, 1, 0), Quaternion.Identity), Collider = new Collider { Shapes = [Disc(32)] } },
            new BodyVelocity { InverseMass = 1, InverseInertia = Vector3.One },
            new BodyMotion { InertiaRotation = Quaternion.Identity, GravityFactor = 1 });
        world.Build(new StaticLevel([new RigidBody { Pose = RigidPose.Identity, Collider = Collider.Box(new Vector3(9, 1, 9), CollisionFilter.Everything) }]));
        for (var step = 0; step < 30; step++)
        {
            world.Step(Playground.DeltaTime, PhysicsSettings.Default);
        }

        Assert.Equal(0.6f, world.GetPosition(0).Y, 0.02f);
        Assert.Throws<ArgumentException>(() => Disc(33));

        static ConvexShape Disc(int corners) => new(
        [
            .. from index in Enumerable.Range(0, corners)
               from height in (float[])[-0.1f, 0.1f]
               let at = MathF.SinCos(MathF.Tau * index / corners)
               select new Vector3(at.Cos * 2, height, at.Sin * 2),
        ]);
    }

    [Fact]
    public void AStepAllocatesNothing()
    {
        var playground = new Playground();
        Run(playground, seconds: 2);

        Assert.Equal(0, Allocations.Of(() => Run(playground, seconds: 1)));
    }

    private static void Run(Playground playground, float seconds)
    {
        for (var tick = 0; tick < seconds / Playground.DeltaTime; tick++)
        {
            playground.Step();
        }
    }
}
