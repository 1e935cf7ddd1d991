using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

/// <summary>Gives an entity a body: its shape is a box, or the solid parts of a model.</summary>
public sealed class PhysicsBodyAuthoring : Authoring
{
    /// <summary>The key of a model. Without it the body is a box.</summary>
    public string? model;

    public Vector3 size = Vector3.One;
    public Vector3 center;

    /// <summary>Corners above the box: with the ends of a ridge there, it can't lie on its back.</summary>
    public Vector3[] ridge = [];

    /// <summary>What never moves has none.</summary>
    [AboveZero] public float mass;

    /// <summary>Without it the middle.</summary>
    public Vector3? centerOfMass;
    public float linearDamping = 0.01f;
    public float angularDamping = 0.05f;
    public float gravityFactor = 1;
    public float friction = 0.5f;
    public PhysicsCategories belongsTo = PhysicsCategories.Level;
    public PhysicsCategories collidesWith = PhysicsCategories.Everything;

    /// <summary>It pushes nothing, but tells who is inside.</summary>
    public bool isTrigger;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (size.X < 0 || size.Y < 0 || size.Z < 0)
        {
            throw new ArgumentException("'size' can't be below 0.");
        }

        var box = ConvexShape.Box(size, center);
        var shapes = model is null ? [new ConvexShape([.. box.Points, .. ridge])] : context.Asset<Collider>(model).Shapes;
        var collider = new Collider
        {
            Shapes = shapes,
            Filter = new CollisionFilter((uint)belongsTo, (uint)collidesWith),
            Friction = friction,
            IsTrigger = isTrigger,
        };
        entities.Add(entity, new PhysicsCollider { Value = collider });
        if (mass <= 0)
        {
            return;
        }

        // A ridge weighs nothing.
        var solids = model is null ? [box] : shapes;
        var highest = solids.SelectMany(shape => shape.Points.Select(point => point + new Vector3(shape.Radius))).Aggregate(Vector3.Max);
        var lowest = solids.SelectMany(shape => shape.Points.Select(point => point - new Vector3(shape.Radius))).Aggregate(Vector3.Min);
        entities.Add<PhysicsVelocity>(entity);
        entities.Add(entity, PhysicsMass.SolidBox(mass, highest - lowest, centerOfMass ?? ((lowest + highest) / 2)));
        entities.Add(entity, new PhysicsDamping { Linear = linearDamping, Angular = angularDamping });
        entities.Add(entity, new PhysicsGravityFactor { Value = gravityFactor });
    }
}
