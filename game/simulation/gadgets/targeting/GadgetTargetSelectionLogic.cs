using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Which targets a gadget sees.</summary>
public static class GadgetTargetSelectionLogic
{
    /// <summary>Finds the targets of one gadget, the best first.</summary>
    /// <param name="gadget">The gadget.</param>
    /// <param name="owner">The vehicle that carries it.</param>
    /// <param name="ownerPose">Where that is.</param>
    /// <param name="ownerTeam">Its team.</param>
    /// <param name="targets">Everything that gadgets can aim at, the owner included.</param>
    /// <param name="table">The kinds of stun.</param>
    /// <param name="found">Holds the targets afterwards, and nothing else.</param>
    public static void FindAndPrioritizeTargets(
        GadgetData gadget,
        Entity owner,
        in RigidPose ownerPose,
        TeamComponent ownerTeam,
        ReadOnlySpan<PossibleTarget> targets,
        StunnedStatesTable table,
        List<TargetCandidateData> found)
    {
        found.Clear();
        if (IsOwnerStunned(owner, targets))
        {
            return;
        }

        foreach (ref readonly var target in targets)
        {
            if (target.Entity != owner
                && target.Health > 0
                && TeamComponentUtils.CanAimTargetTeam(ownerTeam, target.Team)
                && !target.Stunnable.IsStunnedAndCannotBeTarget(table)
                && IsInsideAnyDetectionArea(gadget, ownerPose, target, table, out var candidate))
            {
                found.Add(candidate);
            }
        }

        GadgetTargetPrioritizationLogic.SortTargetList(found);
    }

    /// <summary>Whether a gadget sees a ball.</summary>
    /// <param name="area">Where the gadget looks.</param>
    /// <param name="forward">Where its vehicle looks.</param>
    /// <param name="toTarget">The direction of the ball's middle, of length 1.</param>
    /// <param name="distance">How far away that is.</param>
    /// <param name="volumeRadius">The radius of the ball.</param>
    public static bool IsInsideDetectionArea(
        GadgetDetectionArea area, Vector3 forward, Vector3 toTarget, float distance, float volumeRadius)
    {
        if (distance < area.RangeMin || distance - volumeRadius > area.RangeMax)
        {
            return false;
        }

        if (distance <= volumeRadius)
        {
            // At such a distance the ball is all around.
            return true;
        }

        var angle = Scalar.Min(area.RangeAngle + Trig.Asin(volumeRadius / distance), MathF.PI);
        return Trig.Cos(angle) <= Vector3.Dot(toTarget, Vector3.Transform(forward, area.LookAtRotation));
    }

    private static bool IsOwnerStunned(Entity owner, ReadOnlySpan<PossibleTarget> targets)
    {
        foreach (ref readonly var target in targets)
        {
            if (target.Entity == owner)
            {
                return target.Stunnable.IsStunned;
            }
        }

        return false;
    }

    private static bool IsInsideAnyDetectionArea(
        GadgetData gadget, in RigidPose ownerPose, in PossibleTarget target, StunnedStatesTable table, out TargetCandidateData candidate)
    {
        var forward = ownerPose.Rotation.Forward();
        var aimPoint = target.Pose.ToWorld(target.Targetable.TargetCenterOffset);
        foreach (var area in gadget.DetectionAreas)
        {
            var way = aimPoint - ownerPose.ToWorld(area.Position);
            var distance = CalculateDistance(area, way);
            var direction = way.NormalizedSafe();
            if (IsInsideDetectionArea(area, forward, direction, distance, target.Targetable.VolumeRadius))
            {
                var stun = target.Stunnable.IsStunned ? table.GetCurrentStunnedStateData(target.Stunnable).BeingATargetPreference : 0;
                var value = GadgetTargetPrioritizationLogic.GetSortingValue(gadget, distance, forward, direction, stun);
                candidate = new TargetCandidateData(target.Entity, value, area.Type);
                return true;
            }
        }

        candidate = default;
        return false;
    }

    private static float CalculateDistance(GadgetDetectionArea area, Vector3 way) =>
        (area.CheckType == GadgetDetectionArea.DistanceCheckType.Flat ? way with { Y = 0 } : way).Magnitude();
}
