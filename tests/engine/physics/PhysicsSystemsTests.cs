using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Physics;

public sealed class PhysicsSystemsTests : IDisposable
{
    private readonly World world = new("physics");
    private readonly PhysicsBuildSystem build;
    private readonly SystemGroup group;

    public PhysicsSystemsTests()
    {
        group = world.GetOrCreate<SimulationGroup>();
        group.Add(world.GetOrCreate<PhysicsEndSystem>());
        group.Add(world.GetOrCreate<PhysicsExportSystem>());
        group.Add(world.GetOrCreate<PhysicsStepSystem>());
        group.Add(world.GetOrCreate<PhysicsBuildSystem>());

        build = world.System<PhysicsBuildSystem>();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void EntitiesBecomeBodiesAndGetTheirMotionBack()
    {
        var wall = AddEntity(new Vector3(0, 0, 50), Collider.Box(Vector3.One, CollisionFilter.Everything));
        var box = AddEntity(new Vector3(0, 10, 0), Collider.Box(Vector3.One, CollisionFilter.Everything));
        world.Entities.Add(box, new PhysicsVelocity { Linear = new Vector3(3, 0, 0) });
        world.Entities.Add(box, PhysicsMass.SolidBox(2, Vector3.One));
        world.Entities.Add(box, new PhysicsGravityFactor { Value = 0.5f });

        group.Update();

        Assert.Equal((1, 2), (build.PhysicsWorld.DynamicCount, build.PhysicsWorld.BodyCount));
        Assert.Equal((0, 1, -1), (build.PhysicsWorld.IndexOf(box), build.PhysicsWorld.IndexOf(wall), build.PhysicsWorld.IndexOf(default)));
        var velocity = world.Entities.Read<PhysicsVelocity>(box).Linear;
        Assert.Equal(-0.5f * 9.81f / 30, velocity.Y, 0.0001f);
        Assert.Equal(3f / 30, world.Entities.Read<Translation>(box).Value.X, 0.0001f);
        Assert.Equal(10 + (velocity.Y / 30), world.Entities.Read<Translation>(box).Value.Y, 0.0001f);

        world.Entities.Destroy(wall);
        group.Update();

        Assert.Equal(1, build.PhysicsWorld.BodyCount);
    }

    [Fact]
    public void ABodyHeldForOneStepMovesAgainWithoutANewBuild()
    {
        var box = AddEntity(Vector3.Zero, null);
        world.Entities.Add(box, default(PhysicsVelocity));
        world.Entities.Add(box, PhysicsMass.SolidBox(1, Vector3.One));
        build.Update();

        build.PhysicsWorld.Velocities[0] = default;
        build.PhysicsWorld.Step(1 / 30f, PhysicsSettings.Default);
        Assert.Equal(Vector3.Zero, build.PhysicsWorld.GetPosition(0));

        build.RefreshMass();
        build.PhysicsWorld.Step(1 / 30f, PhysicsSettings.Default);
        Assert.True(build.PhysicsWorld.GetPosition(0).Y < 0);
    }

    [Fact]
    public void CollidersAreBakedWithTheirEntities()
    {
        var collider = new Collider
        {
            Shapes = [ConvexShape.Capsule(Vector3.Zero, Vector3.UnitY, 0.5f), ConvexShape.Box(Vector3.One)],
            Mesh = new TriangleMesh([Vector3.Zero, Vector3.UnitX, Vector3.UnitZ], [0, 2, 1]),
            Filter = new CollisionFilter(1, 6),
            Friction = 0.8f,
            IsTrigger = true,
        };
        AddEntity(Vector3.Zero, collider);

        var read = new EntityManager();
        Baking.Read(read, Baking.Write(world.Entities));

        var copy = read.Singleton<PhysicsCollider>().Value!;
        Assert.Equal(collider.Shapes.SelectMany(shape => shape.Points), copy.Shapes.SelectMany(shape => shape.Points));
        Assert.Equal([0.5f, 0], copy.Shapes.Select(shape => shape.Radius));
        Assert.Equal((collider.Filter, 0.8f, true), (copy.Filter, copy.Friction, copy.IsTrigger));
        Assert.Equal(collider.Mesh.Vertices.AsEnumerable(), copy.Mesh!.Vertices);
        Assert.Equal(collider.Mesh.Indices.AsEnumerable(), copy.Mesh.Indices);
    }

    private Entity AddEntity(Vector3 position, Collider? collider)
    {
        var entity = world.Entities.Create();
        world.Entities.Add(entity, new Translation { Value = position });
        world.Entities.Add(entity, new Rotation { Value = Quaternion.Identity });
        world.Entities.Add(entity, new PhysicsCollider { Value = collider });
        return entity;
    }
}
