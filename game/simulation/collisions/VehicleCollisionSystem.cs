/*
 * Queues two callbacks around the physics step in each prediction update. The first turns the
 * contacts of the step into entries in VehicleCollisionStatus, and the second hands each vehicle's
 * entries to CollisionSystemLogic and then clears them. That status is the only link between the
 * two, and it also carries the velocity and rotation from the end of one tick into the next, where
 * new contacts are measured by them.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Notes during each physics step what vehicles touch, and lets them suffer from it right after the step.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehicleCollisionSystem : HcNetPredictionUpdateSystem
{
    private readonly Query processCollisionsQuery;
    private readonly Action<PhysicsWorld> collectCollisions;
    private readonly Action<PhysicsWorld> processCollisions;

    public VehicleCollisionSystem(World world) : base(world)
    {
        processCollisionsQuery = world.Query<VehicleCollisionStatus, VehicleCollisionData, VehicleControl, HcRigidbodyIndex>()
            .With<VehicleMechanicsStatus, VehicleMechanicsData>();
        // Kept in fields so that an update doesn't create new delegates each time.
        collectCollisions = CollectVehicleCollisions;
        processCollisions = ProcessVehicleCollisions;
    }

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var physicsStep = World.System<HcNetPhysicsStepSystem>();
        physicsStep.EnqueueCallback(collectCollisions);
        World.System<TriggerDetectionSystem>().EnqueueTriggerDetection();
        // Has to wait for the end of the step, since it needs the collected contacts and changes
        // the velocities that the step has left.
        physicsStep.EnqueuePostPhysicsCallback(processCollisions);
    }

    /// <summary>Of several contacts of the same kind a vehicle keeps the last one.</summary>
    private void CollectVehicleCollisions(PhysicsWorld physics)
    {
        foreach (ref readonly var contact in physics.Contacts)
        {
            // Either body may be a vehicle, so each gets its turn. The normal has to point out of
            // the touched body, hence the flipped sign for BodyB.
            Register(physics, contact.BodyB, contact.BodyA, -contact.Normal);
            Register(physics, contact.BodyA, contact.BodyB, contact.Normal);
        }
    }

    /// <param name="physics">Where the bodies still stand as they met.</param>
    /// <param name="body">The one that may belong to a vehicle.</param>
    /// <param name="other">What it touched.</param>
    /// <param name="normal">Points out of that.</param>
    private void Register(PhysicsWorld physics, int body, int other, Vector3 normal)
    {
        var (vehicle, obstacle) = (physics.Bodies[body].Entity, physics.Bodies[other].Entity);
        if (!Entities.Has<VehicleCollisionStatus>(vehicle))
        {
            return;
        }

        ref var status = ref Entities.Write<VehicleCollisionStatus>(vehicle);
        if (Entities.Has<VehicleCollisionStatus>(obstacle))
        {
            var direction = (physics.GetPosition(other) - physics.GetPosition(body)).NormalizedSafe();
            ref readonly var otherStatus = ref Entities.Read<VehicleCollisionStatus>(obstacle);
            ref readonly var otherData = ref Entities.Read<VehicleCollisionData>(obstacle);
            var size = Entities.Read<VehicleCollisionData>(vehicle).SizeCategory;
            // Both speeds are positive when closing in: if this vehicle drives at 10 towards one
            // that flees at 4, MySpeed is 10 and OtherVehicleSpeed is -4. They use the velocities
            // from the end of the last tick, because the step may already have changed those of
            // the bodies.
            status.AgainstVehicle = new CollisionAgainstVehicle
            {
                OtherVehicleEntity = obstacle,
                OtherVehicleSize = otherData.SizeCategory,
                OtherVehicleKnockBackAgainstMe = CollisionDataUtils.GetKnockBackLevelAgainst(otherData, size),
                OtherVehicleSpeed = -Vector3.Dot(otherStatus.VelocityBeforeContact, direction),
                MySpeed = Vector3.Dot(status.VelocityBeforeContact, direction),
                DirToCollidedVehicle = direction,
                OtherVehicleRotation = otherStatus.RotationBeforeContact,
            };
        }
        else if (other >= physics.DynamicCount)
        {
            // Only bodies from DynamicCount on count as environment; a dynamic body that is no
            // vehicle leaves no entry.
            status.AgainstEnvironment = new CollisionAgainstEnvironment
            {
                EnvironmentEntity = obstacle,
                Normal = normal,
                MySpeed = status.VelocityBeforeContact,
                MyRotation = status.RotationBeforeContact,
            };
        }
    }

    private void ProcessVehicleCollisions(PhysicsWorld physics)
    {
        // Scales the upward push of a knock-back: twice the default gravity doubles it.
        var gravityScale = SystemUtils.GetGravity(this).Magnitude() / VehicleMechanicsSystem.DefaultGravityAbs;
        foreach (var row in processCollisionsQuery)
        {
            var body = row.Read<HcRigidbodyIndex>().In(physics);
            if (!body.Exists)
            {
                continue;
            }

            ref var status = ref row.Write<VehicleCollisionStatus>();
            var vehicle = new CollidingVehicle(
                body,
                in row.Read<VehicleCollisionData>(),
                in row.Read<VehicleMechanicsStatus>(),
                in row.Read<VehicleMechanicsData>(),
                in row.Read<VehicleControl>(),
                gravityScale,
                FixedDeltaTime);
            // Has to be read before OnCollisionResolved clears it.
            var other = status.AgainstVehicle.OtherVehicleEntity;
            CollisionSystemLogic.UpdateCollision(ref status, vehicle, IsStunned(row.Entity), IsStunned(other));
            // Runs for vehicles without a contact too, as it also stores the velocity and rotation
            // that the next tick's contacts rely on. The order of the rows doesn't matter to the
            // speeds and rotations used, since each contact holds its own copies.
            CollisionSystemLogic.OnCollisionResolved(ref status, body);
        }
    }

    /// <summary>
    /// Asks for the stun by a gadget, which is apart from the StunTimer that collisions set. An
    /// entity without the component counts as not stunned.
    /// </summary>
    private bool IsStunned(Entity vehicle) => Entities.TryRead<StunnableComponent>(vehicle, out var stunnable) && stunnable.IsStunned;
}
