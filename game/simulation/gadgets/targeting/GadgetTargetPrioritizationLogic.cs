using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>Which of its targets a gadget likes best. All terms count as metres of distance.</summary>
public static class GadgetTargetPrioritizationLogic
{
    private const float TargetingAngleMaxPriorityValue = 500;
    private const float TargetingHeightMaxPriorityValue = 400;
    private const float TargetingStunnedMaxPriorityValue = 1000;

    /// <summary>The lower, the better.</summary>
    /// <param name="gadget">The gadget.</param>
    /// <param name="distance">The way to the target.</param>
    /// <param name="forward">Where the gadget's vehicle looks.</param>
    /// <param name="toTarget">The direction of the target, of length 1.</param>
    /// <param name="beingATargetPreference">That of the target's stun; 0 when it has none.</param>
    public static float GetSortingValue(
        GadgetData gadget, float distance, Vector3 forward, Vector3 toTarget, float beingATargetPreference) =>
        distance
        + GetTargetSelectionAngleToTargetPriorityValue(gadget, forward, toTarget)
        + GetTargetSelectionHeightPriorityValue(gadget, toTarget)
        + (beingATargetPreference * TargetingStunnedMaxPriorityValue);

    /// <summary>Sorts the best to the front. Equal ones keep their order.</summary>
    public static void SortTargetList(List<TargetCandidateData> targets)
    {
        for (var index = 1; index < targets.Count; index++)
        {
            var target = targets[index];
            var place = index;
            for (; place > 0 && targets[place - 1].SortingValue > target.SortingValue; place--)
            {
                targets[place] = targets[place - 1];
            }

            targets[place] = target;
        }
    }

    /// <summary>The target at a place of a sorted list; none beyond its end.</summary>
    public static Entity GetTargetEntity(List<TargetCandidateData> candidates, int index) =>
        index < candidates.Count ? candidates[index].Entity : Entity.Null;

    /// <summary>A target that stands aside, seen from above, costs more; one straight up or down does not.</summary>
    private static float GetTargetSelectionAngleToTargetPriorityValue(GadgetData gadget, Vector3 forward, Vector3 toTarget)
    {
        var cosine = Vector3.Dot((forward with { Y = 0 }).Normalized(), (toTarget with { Y = 0 }).Normalized());
        return gadget.AngleToTargetPriority * TargetingAngleMaxPriorityValue * (1 - Scalar.Saturate(cosine));
    }

    private static float GetTargetSelectionHeightPriorityValue(GadgetData gadget, Vector3 toTarget) => gadget.MaxAimingOffsetRotation.Y != 0
        ? 0
        : TargetingHeightMaxPriorityValue * (1 - (2 * gadget.TargetHeightPriority)) * Scalar.Saturate(toTarget.Y);
}
