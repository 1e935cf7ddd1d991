using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Something that a gadget can aim at now.</summary>
/// <param name="Entity">The target.</param>
/// <param name="SortingValue">The lower, the better.</param>
/// <param name="AreaType">The kind of area in which the gadget sees it.</param>
public readonly record struct TargetCandidateData(Entity Entity, float SortingValue, GadgetDetectionArea.AreaType AreaType);

/// <summary>The targets that one gadget has in this tick, the best first. It means nothing any more in the next tick.</summary>
public readonly struct TargetCandidateListForEntity(EntityLists<TargetCandidateData> targetsData, Entity entity)
{
    private ReadOnlySpan<TargetCandidateData> Candidates => targetsData[entity];

    /// <summary>Makes the list hold these targets and no others.</summary>
    public void FillListWithTargets(List<Entity> list) => FillListWithTargets(list, filter: null);

    /// <summary>As the other one, for targets in one kind of area.</summary>
    public void FillListWithTargets(List<Entity> list, GadgetDetectionArea.AreaType areaType)
    {
        list.Clear();
        foreach (ref readonly var candidate in Candidates)
        {
            if (candidate.AreaType == areaType)
            {
                list.Add(candidate.Entity);
            }
        }
    }

    /// <summary>As the other one, for those targets that pass the filter.</summary>
    public void FillListWithTargets(List<Entity> list, Predicate<TargetCandidateData>? filter)
    {
        list.Clear();
        foreach (ref readonly var candidate in Candidates)
        {
            if (filter is null || filter(candidate))
            {
                list.Add(candidate.Entity);
            }
        }
    }
}
