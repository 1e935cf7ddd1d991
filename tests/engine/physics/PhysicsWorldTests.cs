using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Physics;

/// <summary>What the rules of a game ask of the world, each on a floor with as few bodies as it takes.</summary>
public class PhysicsWorldTests
{
    private const float DeltaTime = 1f / 30;
    private static readonly CollisionFilter LevelFilter = new(1, ~0u);
    private static readonly CollisionFilter CarFilter = new(2, ~0u);
    private static readonly CollisionFilter PropFilter = new(4, ~0u);

    private readonly Random random = new(1);
    private readonly PhysicsWorld world = new();
    private readonly List<RigidBody> level = [StaticBox(new Vector3(0, -0.5f, 0), new Vector3(100, 1, 100), LevelFilter)];

    [Fact]
    public void AWallStopsOnlyWhomItMeets()
    {
        var wall = AddStatic(new Vector3(0, 1, 5), new Vector3(20, 4, 1), new CollisionFilter(1, CarFilter.BelongsTo));
        var car = AddBox(new Vector3(0, 0.51f, 0), CarFilter, new Vector3(0, 0, 20));
        var prop = AddBox(new Vector3(4, 0.51f, 0), PropFilter, new Vector3(0, 0, 20));
        Build();

        var normals = new List<Vector3>();
        for (var tick = 0; tick < 15; tick++)
        {
            Step();
            var last = world.Contacts.ToArray().LastOrDefault(contact => contact.BodyA == car);
            if (last.BodyB == world.DynamicCount + wall)
            {
                normals.Add(last.Normal);
            }
        }

        Assert.True(world.GetPosition(car).Z < 4.05f);
        Assert.True(world.GetPosition(prop).Z > 6);

        // The normal pushes the car out of the wall, and the wall is told of after the floor.
        Assert.NotEmpty(normals);
        Assert.All(normals, normal => Assert.True(Vector3.Distance(-Vector3.UnitZ, normal) < 0.01f));
    }

    [Fact]
    public void ATriggerIsToldOfInEveryStepAndPushesNobody()
    {
        level.Add(new RigidBody
        {
            Pose = new RigidPose(new Vector3(0, 0.5f, 0), Quaternion.Identity),
            Collider = new Collider { Shapes = [ConvexShape.Box(new Vector3(4, 1, 4))], IsTrigger = true },
        });
        var inside = AddBox(new Vector3(0, 0.5f, 0), CarFilter);
        AddBox(new Vector3(9, 0.5f, 0), CarFilter);
        Build();

        for (var tick = 0; tick < 3; tick++)
        {
            Step();
            Assert.Equal([new TriggerEvent(inside, world.DynamicCount + 1)], world.Triggers.ToArray());
        }

        Assert.Equal(0.5f, world.GetPosition(inside).Y, 0.01f);
        var ray = new RayInput(new Vector3(1.5f, 3, 1.5f), new Vector3(1.5f, 0.2f, 1.5f), CollisionFilter.Everything);
        Assert.False(world.RayCast(ray, out _));
    }

    [Fact]
    public void TheRulesSeeContactsBeforeBodiesMove()
    {
        var car = AddBox(new Vector3(0, 0.5f, 0), CarFilter, new Vector3(3, 0, 0));
        Build();
        var seen = new List<(float X, int Contacts)>();

        world.Step(DeltaTime, PhysicsSettings.Default, physics => seen.Add((physics.GetPosition(car).X, physics.Contacts.Length)));

        Assert.Equal([(0f, 1)], seen);
        Assert.True(world.GetPosition(car).X > 0.05f);
    }

    [Theory]
    [InlineData(0.98f, true)]
    [InlineData(0.999f, true)]
    [InlineData(1.001f, false)]
    public void ARayThatGrazesABallMeetsIt(float beside, bool meets)
    {
        var body = new RigidBody { Pose = RigidPose.Identity, Collider = Collider.Sphere(new Vector3(0, 5, 0), 1, PropFilter) };
        world.Add(body, default, default);
        Build();
        Assert.Equal(meets, world.RayCast(new RayInput(new Vector3(-9, 5 + beside, 0), new Vector3(9, 5 + beside, 0), CollisionFilter.Everything), out _));
    }

    /// <summary>Looked at in many places along the ray.</summary>
    [Fact]
    public void ARayEndsWhereItFirstGetsIntoACapsule()
    {
        const float Radius = 0.5f;
        const int Places = 300;
        var met = 0;
        for (var cast = 0; cast < 1000; cast++)
        {
            var (low, high) = (Anywhere(1), Anywhere(1));
            var capsule = new Collider { Shapes = [ConvexShape.Capsule(low, high, Radius)], Filter = PropFilter };
            world.Build(new StaticLevel([new RigidBody { Pose = RigidPose.Identity, Collider = capsule }]));
            var ray = new RayInput(Anywhere(2), Anywhere(2), CollisionFilter.Everything);
            var end = world.RayCast(ray, out var hit) ? hit.Fraction : 1;
            for (var place = 0; place < Places * end; place++)
            {
                Assert.True(DistanceAt(place / (float)Places) > Radius - 0.001f, $"cast {cast}");
            }

            met += end is > 0 and < 1 ? 1 : 0;
            Assert.True(end is 0 or 1 || MathF.Abs(DistanceAt(end) - Radius) < 0.001f, $"cast {cast}");

            float DistanceAt(float fraction)
            {
                var (line, offset) = (high - low, Vector3.Lerp(ray.Start, ray.End, fraction) - low);
                return (offset - (line * Math.Clamp(Vector3.Dot(offset, line) / line.LengthSquared(), 0, 1))).Length();
            }
        }

        Assert.InRange(met, 100, 900);
    }

    [Fact]
    public void RaysFindTheNearestBodyOrAllOfThem()
    {
        var car = AddBox(new Vector3(0, 2, 0), CarFilter);
        AddBox(new Vector3(0, 5, 0), PropFilter);
        Build();
        var ray = new RayInput(new Vector3(0.1f, 10, 0.2f), new Vector3(0.1f, -10, 0.2f), new CollisionFilter(~0u, 1 | 2));

        Assert.True(world.RayCast(ray, out var hit));
        Assert.Equal((car, Vector3.UnitY, new Entity(car + 1, 1)), (hit.BodyIndex, hit.Normal, hit.Entity));
        Assert.Equal(0.375f, hit.Fraction, 0.0001f);
        Assert.Equal(2.5f, hit.Position.Y, 0.0001f);

        var hits = new List<RayHit>();
        world.RayCastAll(ray, hits);
        Assert.Equal([car, world.DynamicCount], hits.Select(found => found.BodyIndex));

        world.Bodies[car].Collider = null;
        world.Refresh();
        Assert.True(world.RayCast(ray, out hit));
        Assert.Equal(world.DynamicCount, hit.BodyIndex);
    }

    [Fact]
    public void ARayThroughALevelWithoutShapesMeetsNothing()
    {
        var empty = new PhysicsWorld();
        empty.Build(new StaticLevel([new RigidBody { Collider = new Collider() }]));

        Assert.False(empty.RayCast(new RayInput(Vector3.UnitY, -Vector3.UnitY, CollisionFilter.Everything), out _));
    }

    [Fact]
    public void ARayThatStartsInsideABodyMeetsItAtOnce()
    {
        AddBox(new Vector3(0, 2, 0), CarFilter);
        Build();

        Assert.True(world.RayCast(new RayInput(new Vector3(0, 2.1f, 0), Vector3.Zero, CarFilter), out var hit));
        Assert.Equal((0, Vector3.UnitY), (hit.Fraction, hit.Normal));
    }

    [Theory]
    [InlineData(5, -5, 0.45f)]
    [InlineData(0.2f, 0.2f, 0)]
    public void AMovedSphereFindsWhatItMeetsFirst(float from, float to, float fraction)
    {
        Build();
        var sphere = Collider.Sphere(Vector3.Zero, 0.5f, CarFilter);

        Assert.True(world.ColliderCast(sphere, new Vector3(3, from, 0), new Vector3(3, to, 0), out var hit));
        Assert.Equal(fraction, hit.Fraction, 0.001f);
        Assert.Equal(world.DynamicCount, hit.BodyIndex);
        Assert.False(world.ColliderCast(sphere, new Vector3(3, 2, 0), new Vector3(9, 2, 0), out _));
    }

    /// <summary>However a box is turned: where the ball is stopped, the two touch.</summary>
    [Fact]
    public void AMovedSphereStopsWhereItTouchesABox()
    {
        var size = new Vector3(3, 1, 2);
        for (var cast = 0; cast < 5000; cast++)
        {
            var turn = Quaternion.Normalize(new Quaternion(Anywhere(1), random.NextSingle()));
            var standing = new RigidBody { Pose = new RigidPose(Anywhere(2), turn), Collider = new Collider { Shapes = [ConvexShape.Box(size)], Filter = PropFilter } };
            world.Build(new StaticLevel([standing]));
            var start = new Vector3(0, 8, 0) + Anywhere(2);
            var way = standing.Pose.Position + Anywhere(0.5f) - start;
            Assert.True(world.ColliderCast(Collider.Sphere(Vector3.Zero, 0.4f, PropFilter), start, start + way, out var hit));

            var ball = Vector3.Transform(start + (way * hit.Fraction) - standing.Pose.Position, Quaternion.Conjugate(turn));
            Assert.Equal(0.4f, Vector3.Distance(ball, Vector3.Clamp(ball, -size / 2, size / 2)), 0.002f);
        }
    }

    [Fact]
    public void ImpulsesCountAtOnce()
    {
        var body = AddBox(new Vector3(0, 20, 0), CarFilter, mass: 2);
        world.Motions[body].CenterOfMass = new Vector3(0, -0.5f, 0);

        world.ApplyLinearImpulse(body, new Vector3(0, 0, 4));
        Assert.Equal(new Vector3(0, 0, 2), world.GetLinearVelocity(body));

        // Half a metre above its centre of mass the same push also tips it over: 4 x 0.5 / (2 / 6).
        world.ApplyImpulse(body, new Vector3(0, 0, 4), new Vector3(0, 20, 0));
        Assert.Equal(4, world.GetLinearVelocity(body).Z, 0.0001f);
        Assert.Equal(6, world.GetAngularVelocity(body).X, 0.0001f);
        Assert.Equal(7, world.GetVelocityAtPoint(body, new Vector3(0, 20, 0)).Z, 0.0001f);
    }

    [Fact]
    public void BodiesTurnAboutTheirCenterOfMass()
    {
        var body = AddBox(new Vector3(0, 20, 0), CarFilter);
        world.Motions[body].CenterOfMass = new Vector3(0, -0.5f, 1);
        world.SetAngularVelocity(body, new Vector3(0, 3, 0));
        Build();
        var start = world.GetCenterOfMass(body);

        for (var tick = 0; tick < 10; tick++)
        {
            Step();
        }

        var end = world.GetCenterOfMass(body);
        Assert.Equal((start.X, start.Z), (end.X, end.Z), new NearlyEqual());
        Assert.True(Vector3.Distance(world.GetPosition(body) with { Y = 0 }, Vector3.Zero) > 0.5f);
    }

    [Fact]
    public void DampingAndGravityAreTheBodysOwn()
    {
        var body = AddBox(new Vector3(0, 20, 0), CarFilter, new Vector3(10, 0, 0));
        world.Motions[body].GravityFactor = 0;
        world.Motions[body].LinearDamping = 3;
        Build();

        Step();

        Assert.Equal(9, world.GetLinearVelocity(body).X, 0.0001f);
        Assert.Equal(0, world.GetLinearVelocity(body).Y);
    }

    [Fact]
    public void AHeldBodyStaysWhereItIsAndNothingIsNotANumber()
    {
        var held = AddBox(new Vector3(0, 3, 0), CarFilter);
        var falling = AddBox(new Vector3(0, 4.1f, 0), CarFilter);
        world.Velocities[held] = default;
        Build();

        for (var tick = 0; tick < 30; tick++)
        {
            world.ApplyLinearImpulse(held, Vector3.One * world.GetMass(held));
            Step();
        }

        Assert.Equal(new Vector3(0, 3, 0), world.GetPosition(held));
        Assert.Equal(4, world.GetPosition(falling).Y, 0.02f);
    }

    private static RigidBody StaticBox(Vector3 center, Vector3 size, CollisionFilter filter) =>
        new() { Pose = new RigidPose(center, Quaternion.Identity), Collider = Collider.Box(size, filter) };

    /// <summary>Returns the body's place in the level.</summary>
    private int AddStatic(Vector3 center, Vector3 size, CollisionFilter filter)
    {
        level.Add(StaticBox(center, size, filter));
        return level.Count - 1;
    }

    private int AddBox(Vector3 position, CollisionFilter filter, Vector3 velocity = default, float mass = 1)
    {
        var inertia = PhysicsMass.SolidBox(mass, Vector3.One);
        return world.Add(
            StaticBox(position, Vector3.One, filter) with { Entity = new Entity(world.DynamicCount + 1, 1) },
            new BodyVelocity { Linear = velocity, InverseMass = inertia.InverseMass, InverseInertia = inertia.InverseInertia },
            new BodyMotion { InertiaRotation = Quaternion.Identity, GravityFactor = 1 });
    }

    private Vector3 Anywhere(float within) =>
        (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(0.5f)) * (2 * within);

    private void Build() => world.Build(new StaticLevel([.. level]));

    private void Step() => world.Step(DeltaTime, PhysicsSettings.Default);

    private sealed class NearlyEqual : IEqualityComparer<(float X, float Z)>
    {
        public bool Equals((float X, float Z) a, (float X, float Z) b) => MathF.Abs(a.X - b.X) + MathF.Abs(a.Z - b.Z) < 0.001f;

        public int GetHashCode((float X, float Z) value) => 0;
    }
}
