using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>
/// Makes the physics world from the entities, anew in every step: those with a velocity become dynamic bodies, in the order
/// of the query; those with a collider alone become the static level, which stays as long as none of them changes.
/// </summary>
[UpdateAlways]
public sealed class PhysicsBuildSystem(World world) : EntitySystem(world)
{
    private readonly Query dynamicBodies = world.Query<PhysicsVelocity, Translation, Rotation>();
    private readonly Query staticBodies = world.Query<PhysicsCollider, Translation, Rotation>().Without<PhysicsVelocity>();
    private StaticLevel level = StaticLevel.Empty;

    public PhysicsWorld PhysicsWorld { get; } = new();

    /// <summary>
    /// Gives the bodies anew the centre of mass, damping and gravity of their entities, which the rules change while one build
    /// serves several steps.
    /// </summary>
    public void RefreshMotion()
    {
        for (var index = 0; index < PhysicsWorld.DynamicCount; index++)
        {
            if (Entities.Exists(PhysicsWorld.Bodies[index].Entity))
            {
                ReadMotion(PhysicsWorld.Bodies[index].Entity, ref PhysicsWorld.Motions[index]);
            }
        }
    }

    /// <summary>Gives the bodies anew the mass of their entities. A body that was held for one step so becomes movable again.</summary>
    public void RefreshMass()
    {
        for (var index = 0; index < PhysicsWorld.DynamicCount; index++)
        {
            if (Entities.Exists(PhysicsWorld.Bodies[index].Entity))
            {
                ReadMass(PhysicsWorld.Bodies[index].Entity, ref PhysicsWorld.Velocities[index]);
            }
        }
    }

    protected override void OnUpdate()
    {
        if (staticBodies.HasChanged<PhysicsCollider>(LastVersion)
            || staticBodies.HasChanged<Translation>(LastVersion)
            || staticBodies.HasChanged<Rotation>(LastVersion))
        {
            level = new StaticLevel(staticBodies.ToArray().Select(BodyOf).ToArray());
        }

        PhysicsWorld.Clear();
        foreach (var row in dynamicBodies)
        {
            ref readonly var moving = ref row.Read<PhysicsVelocity>();
            var velocity = new BodyVelocity { Linear = moving.Linear, Angular = moving.Angular };
            var motion = default(BodyMotion);
            ReadMass(row.Entity, ref velocity);
            ReadMotion(row.Entity, ref motion);
            PhysicsWorld.Add(BodyOf(row.Entity), velocity, motion);
        }

        PhysicsWorld.Build(level);
    }

    private RigidBody BodyOf(Entity entity) => new()
    {
        Entity = entity,
        Pose = new RigidPose(Entities.Read<Translation>(entity).Value, Entities.Read<Rotation>(entity).Value),
        Collider = Entities.TryRead<PhysicsCollider>(entity, out var collider) ? collider.Value : null,
        CustomTags = Entities.TryRead<PhysicsCustomTags>(entity, out var tags) ? tags.Value : (byte)0,
    };

    private void ReadMass(Entity entity, ref BodyVelocity velocity)
    {
        var mass = MassOf(entity);
        velocity.InverseMass = mass.InverseMass;
        velocity.InverseInertia = mass.InverseInertia;
    }

    private void ReadMotion(Entity entity, ref BodyMotion motion)
    {
        var mass = MassOf(entity);
        motion.CenterOfMass = mass.CenterOfMass;
        motion.InertiaRotation = mass.InertiaRotation;
        motion.GravityFactor = Entities.TryRead<PhysicsGravityFactor>(entity, out var gravity) ? gravity.Value : 1;
        var damping = Entities.TryRead<PhysicsDamping>(entity, out var ownDamping) ? ownDamping : default;
        motion.LinearDamping = damping.Linear;
        motion.AngularDamping = damping.Angular;
    }

    private PhysicsMass MassOf(Entity entity) => Entities.TryRead<PhysicsMass>(entity, out var mass) ? mass : PhysicsMass.Immovable;
}
