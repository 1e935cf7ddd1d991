using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a vehicle.</summary>
internal sealed class VehicleKind() : ClankersEntityKind<VehicleEntity, VehicleSnapshotData, VehicleNetSpawnRequest>(capacity: 10)
{
    protected override Query WithReplicated(Query query) => query
        .With<VehicleCollisionStatus, GadgetComponent, StunnableComponent, HcOwnedByPlayer>()
        .With<PhysicsMass, PhysicsVelocity, PhysicsDamping, PhysicsGravityFactor>()
        .With<VehicleControl, VehicleMechanicsStatus, VehiclePhysicsFreeze, VehicleTypeIdentifier>()
        .With<HealthComponent, RespawnTimerComponent, GadgetInput, InvisibleComponent>()
        .With<TeamComponent, CollectorComponent, Rotation, Translation>();

    protected override void Copy(Row entity, ref VehicleSnapshotData snapshot, FieldCopier fields)
    {
        CopyFight(entity, ref snapshot, fields);
        CopyBody(entity, ref snapshot, fields);
        CopyDriving(entity, ref snapshot, fields);
        CopyMatch(entity, ref snapshot, fields);
    }

    private static void CopyFight(Row entity, ref VehicleSnapshotData snapshot, FieldCopier fields)
    {
        ref var collision = ref entity.Write<VehicleCollisionStatus>();
        fields.Copy(ref collision.StunTimer, ref snapshot.VehicleCollisionStatusStunTimerValue);
        fields.Copy(ref collision.VelocityBeforeContact, ref snapshot.VehicleCollisionStatusVelocityBeforeContactValue);
        fields.Copy(ref collision.RotationBeforeContact, ref snapshot.VehicleCollisionStatusRotationBeforeContactValue);

        ref var gadget = ref entity.Write<GadgetComponent>();
        fields.Copy(ref gadget.CooldownTime, ref snapshot.GadgetComponentCooldownTimeValue);
        fields.Copy(ref gadget.DurationTime, ref snapshot.GadgetComponentDurationTimeValue);
        fields.Copy(ref gadget.NumShoots, ref snapshot.GadgetComponentNumShootsValue);
        fields.Copy(ref gadget.LastShootCooldown, ref snapshot.GadgetComponentLastShootCooldownValue);
        fields.Copy(ref gadget.RefillShootTime, ref snapshot.GadgetComponentRefillShootTimeValue);
        fields.Copy(ref entity.Write<GadgetInput>().IsActivated, ref snapshot.GadgetInputIsActivatedValue);

        ref var stunnable = ref entity.Write<StunnableComponent>();
        fields.Copy(ref stunnable.CurrentStunnedStateId, ref snapshot.StunnableComponentCurrentStunnedStateIdValue);
        fields.Copy(ref stunnable.StunnedTimer, ref snapshot.StunnableComponentStunnedTimerValue);
        fields.Copy(ref stunnable.CurrentDamageData.DamageValue, ref snapshot.StunnableComponentCurrentDamageDataDamageValueValue);

        ref var health = ref entity.Write<HealthComponent>();
        fields.Copy(ref health.DamageAccumulated, ref snapshot.HealthComponentDamageAccumulatedValue);
        fields.Copy(ref health.DamageSourcePlayerUniqueId, ref snapshot.HealthComponentDamageSourcePlayerUniqueIdValue);
        fields.Copy(ref entity.Write<RespawnTimerComponent>().RespawnTimer, ref snapshot.RespawnTimerComponentRespawnTimerValue);
    }

    private static void CopyBody(Row entity, ref VehicleSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref entity.Write<PhysicsMass>().CenterOfMass, ref snapshot.PhysicsMassTransformposValue);
        fields.Copy(ref entity.Write<PhysicsVelocity>().Linear, ref snapshot.PhysicsVelocityLinearValue);
        fields.Copy(ref entity.Write<PhysicsVelocity>().Angular, ref snapshot.PhysicsVelocityAngularValue);
        fields.Copy(ref entity.Write<PhysicsDamping>().Linear, ref snapshot.PhysicsDampingLinearValue);
        fields.Copy(ref entity.Write<PhysicsDamping>().Angular, ref snapshot.PhysicsDampingAngularValue);
        fields.Copy(ref entity.Write<PhysicsGravityFactor>().Value, ref snapshot.PhysicsGravityFactorValueValue);
        fields.Copy(ref entity.Write<Rotation>().Value, ref snapshot.RotationValueValue);
        fields.Copy(ref entity.Write<Translation>().Value, ref snapshot.TranslationValueValue);
    }

    private static void CopyDriving(Row entity, ref VehicleSnapshotData snapshot, FieldCopier fields)
    {
        ref var control = ref entity.Write<VehicleControl>();
        fields.Copy(ref control.Steering, ref snapshot.VehicleControlSteeringValue);
        fields.Copy(ref control.Throttle, ref snapshot.VehicleControlThrottleValue);
        fields.Copy(ref control.Brake, ref snapshot.VehicleControlBrakeValue);
        fields.CopyEnum(ref control.Actions, ref snapshot.VehicleControlActionsValue);
        fields.Copy(ref control.Gadget, ref snapshot.VehicleControlGadgetValue);

        ref var status = ref entity.Write<VehicleMechanicsStatus>();
        fields.CopyEnum(ref status.ActionState, ref snapshot.VehicleMechanicsStatusActionStateValue);
        fields.Copy(ref status.ActionTime, ref snapshot.VehicleMechanicsStatusActionTimeValue);
        fields.Copy(ref status.ActionSpinAxis, ref snapshot.VehicleMechanicsStatusActionSpinAxisValue);
        fields.Copy(ref status.ActionSpinTarget, ref snapshot.VehicleMechanicsStatusActionSpinTargetValue);
        fields.Copy(ref status.DontListenActionsTimer, ref snapshot.VehicleMechanicsStatusDontListenActionsTimerValue);
        fields.Copy(ref status.AirTimer, ref snapshot.VehicleMechanicsStatusAirTimerValue);
        fields.Copy(ref status.ThrottleDirection, ref snapshot.VehicleMechanicsStatusThrottleDirectionValue);
        fields.Copy(ref status.AutoBrakeTimer, ref snapshot.VehicleMechanicsStatusAutoBrakeTimerValue);
        fields.Copy(ref status.PhysicsModifiersToAdd, ref snapshot.VehicleMechanicsStatusPhysicsModifiersToAddValue);
        fields.Copy(ref status.PhysicsModifiers, ref snapshot.VehicleMechanicsStatusPhysicsModifiersValue);
        fields.Copy(ref entity.Write<VehiclePhysicsFreeze>().Value, ref snapshot.VehiclePhysicsFreezeValueValue);
    }

    private static void CopyMatch(Row entity, ref VehicleSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref entity.Write<HcOwnedByPlayer>().playerId, ref snapshot.HcOwnedByPlayerplayerIdValue);
        fields.Copy(ref entity.Write<VehicleTypeIdentifier>().Value, ref snapshot.VehicleTypeIdentifierValueValue);
        fields.Copy(ref entity.Write<InvisibleComponent>().Value, ref snapshot.InvisibleComponentValueValue);
        fields.CopyEnum(ref entity.Write<TeamComponent>().Value, ref snapshot.TeamComponentValueValue);
        fields.Copy(ref entity.Write<CollectorComponent>().collectablesCount, ref snapshot.CollectorComponentcollectablesCountValue);
    }
}
