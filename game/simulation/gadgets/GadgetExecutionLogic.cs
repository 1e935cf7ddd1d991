using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>From where, and in which direction, a gadget launches its projectiles.</summary>
public static class GadgetExecutionLogic
{
    /// <param name="data">The gadget's barrel.</param>
    /// <param name="owner">Where the vehicle is.</param>
    /// <param name="aimPoint">The point at which it aims; none without a target.</param>
    public static RigidPose GetProjectileSpawnPositionAndRotation(GadgetProjectileData data, in RigidPose owner, Vector3? aimPoint)
    {
        var barrel = GetBarrelRotation(data, owner.Rotation);
        var rotation = barrel * data.SpawnRotation;
        if (aimPoint is { } aim && data.RotationType == GadgetProjectileData.RotationMode.RotateTowardsTarget)
        {
            rotation *= GetRotationToTarget(owner, aim);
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

    /// <summary>How far the vehicle would have to turn to look at a point.</summary>
    private static Quaternion GetRotationToTarget(in RigidPose owner, Vector3 target) =>
        Quaternion.Inverse(owner.Rotation) * Quaternion.LookRotationSafe(target - owner.Position, owner.Rotation.Up());
}
