using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>What a gadget does when it acts: it launches a projectile or, if it has none, hits its target at once.</summary>
public static class GadgetExecutionLogic
{
    /// <param name="gadget">The gadget, which counts its shots.</param>
    /// <param name="owner">The vehicle that carries it.</param>
    /// <param name="ownerPose">Where that is.</param>
    /// <param name="tick">What is the same for all gadgets.</param>
    /// <param name="allowEcsStructuralChanges">Whether this machine may create a projectile now.</param>
    public static void ExecuteGadget(
        ref GadgetComponent gadget,
        in HcNetEntityReference owner,
        in RigidPose ownerPose,
        in GadgetTick tick,
        bool allowEcsStructuralChanges)
    {
        GadgetActivationLogic.OnGadgetExecution(ref gadget, success: gadget.HasTarget);
        if (SpawnProjectile(gadget, owner, ownerPose, tick, allowEcsStructuralChanges) || !gadget.HasTarget)
        {
            return;
        }

        var data = gadget.GadgetData;
        tick.Stuns.Request(new StunTargetRequest(gadget.Target, owner, data.DamageData, data.StunnedDataId));
        tick.Impulses.Request(new ImpulseRequest(data.ImpulseData, ownerPose.Position, ownerPose.Rotation.Forward(), gadget.Target));
    }

    /// <summary>Whether the gadget is one that launches projectiles, even if there is none now.</summary>
    public static bool SpawnProjectile(
        in GadgetComponent gadget,
        in HcNetEntityReference owner,
        in RigidPose ownerPose,
        in GadgetTick tick,
        bool allowEcsStructuralChanges)
    {
        var data = gadget.GadgetData;
        if (!tick.Projectiles.TryGetPrefabData(data.ProjectileData.ProjectilePrefabGuid, out var typeId, out var prefab))
        {
            return false;
        }

        // A gadget that waits for a target acts in every tick until there is one.
        if (!allowEcsStructuralChanges || (data.ShootCountOnSuccessfulHit && !gadget.HasTarget))
        {
            return true;
        }

        var aimPoint = gadget.HasTarget ? GetAimPoint(gadget.Target, tick) : (Vector3?)null;
        var pose = GetProjectileSpawnPositionAndRotation(data.ProjectileData, ownerPose, aimPoint);
        var projectile = tick.Commands.Instantiate(prefab);
        tick.Commands.Add(projectile, new ProjectileTypeIdentifier { Value = typeId });
        tick.Commands.Add(projectile, new ProjectileOwner { Value = owner });
        tick.Commands.Add(projectile, new Translation { Value = pose.Position });
        tick.Commands.Add(projectile, new Rotation { Value = pose.Rotation });
        tick.Commands.Add(projectile, new ProjectileTargetComponent { Value = new HcNetEntityReference(gadget.Target) });
        tick.Commands.Add(projectile, new ProjectileStunData
        {
            StunnedStateId = data.StunnedDataId,
            DamageData = data.DamageData,
            ImpulseData = data.ImpulseData,
        });
        return true;
    }

    /// <param name="data">The gadget's barrel.</param>
    /// <param name="owner">Where the vehicle is.</param>
    /// <param name="aimPoint">The point at which it aims; none without a target.</param>
    public static RigidPose GetProjectileSpawnPositionAndRotation(GadgetProjectileData data, in RigidPose owner, Vector3? aimPoint)
    {
        var barrel = GetBarrelRotation(data, owner.Rotation);
        var rotation = barrel * data.SpawnRotation;
        if (aimPoint is { } aim && data.RotationType == GadgetProjectileData.RotationMode.RotateTowardsTarget)
        {
            rotation *= GetRotationToTarget(new RigidPose(owner.Position, barrel), aim);
        }

        var position = owner.Position + Vector3.Transform(data.SpawnRoot, barrel) + Vector3.Transform(data.SpawnOffset, rotation);
        return new RigidPose(position, rotation);
    }

    /// <summary>The barrel turns with the vehicle. One that keeps level follows its heading and roll, but does not nod.</summary>
    private static Quaternion GetBarrelRotation(GadgetProjectileData data, Quaternion owner)
    {
        if (!data.KeepBarrelHorizon)
        {
            return owner;
        }

        var forward = owner.Forward().ProjectOnPlane(float3Ext.up).NormalizedSafe();
        return Quaternion.LookRotationSafe(forward, Vector3.Cross(forward, owner.Right()));
    }

    /// <summary>How far the barrel has to turn to look at a point.</summary>
    private static Quaternion GetRotationToTarget(in RigidPose barrel, Vector3 target) =>
        Quaternion.Inverse(barrel.Rotation) * Quaternion.LookRotationSafe(target - barrel.Position, barrel.Rotation.Up());

    private static Vector3 GetAimPoint(Entity target, in GadgetTick tick) =>
        tick.Entities.PoseOf(target, tick.Physics).ToWorld(tick.Entities.Read<TargetableData>(target).TargetCenterOffset);
}
