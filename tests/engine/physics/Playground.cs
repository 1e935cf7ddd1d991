using System.Collections.Immutable;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Physics;

/// <summary>Things of every shape on ground that is flat in the middle and hilly around it, and something that throws them about.</summary>
internal sealed class Playground
{
    internal const float DeltaTime = 1f / 30;
    private const int Cells = 50;
    private const float CellSize = 1.6f;
    private const float FlatRadius = 12;

    private static readonly StaticLevel Hills = new([new RigidBody { Pose = RigidPose.Identity, Collider = HillCollider() }]);

    private Xorshift random;

    internal Playground(uint seed = 7, int stacks = 2, int others = 16)
    {
        random = new Xorshift(seed);
        for (var stack = 0; stack < stacks; stack++)
        {
            for (var level = 0; level < 5; level++)
            {
                AddBox(new Vector3((stack * 3) - 3, 0.5f + (level * 1.001f), -5), Vector3.One, 40);
            }
        }

        for (var index = 0; index < others; index++)
        {
            AddThing(index);
        }

        World.Build(Hills);
    }

    internal PhysicsWorld World { get; } = new();

    internal static float HeightAt(float x, float z)
    {
        var rise = Math.Clamp((new Vector2(x, z).Length() - FlatRadius) / 12, 0, 1);
        return rise * rise * (3 - (2 * rise)) * ((2 * Wave(x * 0.045f)) + (1.6f * Wave((z * 0.06f) + 0.3f)));
    }

    internal void Step() => World.Step(DeltaTime, PhysicsSettings.Default);

    /// <summary>Gives one body a push and a spin that nobody would expect of it.</summary>
    internal void Blast()
    {
        var body = random.NextInt(World.DynamicCount);
        World.Velocities[body].Linear += new Vector3(random.NextFloat(-20, 20), random.NextFloat(0, 12), random.NextFloat(-20, 20));
        World.Velocities[body].Angular = new Vector3(random.NextFloat(-10, 10), random.NextFloat(-10, 10), random.NextFloat(-10, 10));
    }

    /// <summary>Whoever leaves the ground sideways starts again in the middle. Returns the bodies that are below it.</summary>
    internal int ReturnLeavers()
    {
        const float edge = (Cells * CellSize / 2) - 3;
        var fallen = 0;
        for (var index = 0; index < World.DynamicCount; index++)
        {
            var position = World.GetPosition(index);
            if (MathF.Abs(position.X) > edge || MathF.Abs(position.Z) > edge)
            {
                World.Bodies[index].Pose = new RigidPose(new Vector3(index - 12, 6, 0), Quaternion.Identity);
                World.Velocities[index].Linear = Vector3.Zero;
            }
            else if (!(position.Y > HeightAt(position.X, position.Z) - 0.5f))
            {
                fallen++;
            }
        }

        return fallen;
    }

    /// <summary>A text that changes with any bit of any body.</summary>
    internal string Hash()
    {
        var poses = World.Bodies[..World.DynamicCount].ToArray().Select(body => body.Pose).ToArray();
        return Convert.ToHexString(
            [.. SHA256.HashData(MemoryMarshal.AsBytes<RigidPose>(poses)), .. SHA256.HashData(MemoryMarshal.AsBytes(World.Velocities))]);
    }

    internal int AddBox(Vector3 position, Vector3 size, float mass) =>
        Add(ConvexShape.Box(size), position, Quaternion.Identity, PhysicsMass.SolidBox(mass, size));

    private void AddThing(int index)
    {
        var position = new Vector3((index % 6 * 2.4f) - 6, 1.5f + (index % 3), (index / 6 * 2.4f) - 1);
        var rotation = Quaternion.Normalize(new Quaternion(0.1f * (index % 5), 0.2f * (index % 3), 0.05f * (index % 7), 1));
        var shape = (index % 5) switch
        {
            0 => ConvexShape.Sphere(Vector3.Zero, 0.5f),
            1 => ConvexShape.Capsule(new Vector3(0, -0.4f, 0), new Vector3(0, 0.4f, 0), 0.3f),
            2 => new ConvexShape(Barrel()),
            3 => ConvexShape.Box(new Vector3(0.8f, 0.6f, 1.4f)),
            _ => ConvexShape.Box(new Vector3(2, 0.8f, 3)),
        };
        Add(shape, position, rotation, PhysicsMass.SolidBox(20 + (10 * (index % 5)), new Vector3(0.8f)));
    }

    private int Add(ConvexShape shape, Vector3 position, Quaternion rotation, PhysicsMass mass) => World.Add(
        new RigidBody { Pose = new RigidPose(position, rotation), Collider = new Collider { Shapes = [shape] } },
        new BodyVelocity { InverseMass = mass.InverseMass, InverseInertia = mass.InverseInertia },
        new BodyMotion { InertiaRotation = Quaternion.Identity, GravityFactor = 1 });

    private static ImmutableArray<Vector3> Barrel() =>
    [
        .. Enumerable.Range(0, 16).Select(index => Vector3.Transform(
            new Vector3(0.4f, index < 8 ? -0.5f : 0.5f, 0), Quaternion.AboutAxis(Vector3.UnitY, index * 45))),
    ];

    private static Collider HillCollider()
    {
        var vertices = ImmutableArray.CreateBuilder<Vector3>();
        var indices = ImmutableArray.CreateBuilder<int>();
        for (var row = 0; row <= Cells; row++)
        {
            for (var column = 0; column <= Cells; column++)
            {
                var (x, z) = ((column - (Cells / 2)) * CellSize, (row - (Cells / 2)) * CellSize);
                vertices.Add(new Vector3(x, HeightAt(x, z), z));
                if (row < Cells && column < Cells)
                {
                    var corner = (row * (Cells + 1)) + column;
                    var next = corner + Cells + 1;
                    indices.AddRange(corner, next, corner + 1, corner + 1, next, next + 1);
                }
            }
        }

        return new Collider { Mesh = new TriangleMesh(vertices.ToImmutable(), indices.ToImmutable()) };
    }

    /// <summary>A smooth wave of length 1 from sums and products alone, which are the same on every machine.</summary>
    private static float Wave(float place)
    {
        place -= MathF.Floor(place);
        var ramp = place < 0.5f ? (4 * place) - 1 : 3 - (4 * place);
        return ramp * (1.5f - (0.5f * ramp * ramp));
    }
}
