using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Gives vehicles the modifiers of the volumes that they are in. They act in the next tick, for one tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class TriggerDetectionSystem : EntitySystem
{
    private readonly Action<PhysicsWorld> detectTriggers;

    public TriggerDetectionSystem(World world) : base(world) => detectTriggers = DetectTriggers;

    /// <summary>Lets it look into the volumes after the next physics step. Before that nobody knows who is in which.</summary>
    public void EnqueueTriggerDetection() => World.System<HcNetPhysicsStepSystem>().EnqueuePostPhysicsCallback(detectTriggers);

    /// <summary>Collisions and triggers are handled one after the other, so <see cref="VehicleCollisionSystem"/> calls for both.</summary>
    protected override void OnUpdate()
    {
    }

    private void DetectTriggers(PhysicsWorld physics)
    {
        foreach (var (bodyA, bodyB) in physics.Triggers)
        {
            var (a, b) = (physics.Bodies[bodyA].Entity, physics.Bodies[bodyB].Entity);
            if (IsTrigger(b) && IsVehicle(a))
            {
                ProcessTriggerEvent(b, a);
            }
            else if (IsTrigger(a) && IsVehicle(b))
            {
                ProcessTriggerEvent(a, b);
            }
        }
    }

    private bool IsTrigger(Entity entity) => Entities.Has<TriggerData>(entity);

    private bool IsVehicle(Entity entity) => Entities.Has<VehicleMechanicsStatus>(entity);

    private void ProcessTriggerEvent(Entity triggerEntity, Entity targetEntity)
    {
        ref readonly var trigger = ref Entities.Read<TriggerData>(triggerEntity);
        if (!trigger.TargetHasToBeOnGround || Entities.Read<VehicleMechanicsStatus>(targetEntity).IsOnGround)
        {
            VehicleMechanicsStatusUtils.AddPhysicsModifiers(
                ref Entities.Write<VehicleMechanicsStatus>(targetEntity), trigger.PhysicsModifierToSet);
        }
    }
}
