using System.Runtime.InteropServices;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bots;

/// <summary>A question to a trait. It is a value, so that asking makes no garbage.</summary>
public interface IPredicate<T>
{
    bool Invoke(in T trait);
}

public readonly record struct IsVehiclePredicate(Entity Value) : IPredicate<VehicleTrait>
{
    public bool Invoke(in VehicleTrait trait) => trait.entity == Value;
}

/// <summary>Of the same team, but not the vehicle itself.</summary>
public readonly record struct IsAllyPredicate(Team Team, Entity Entity) : IPredicate<VehicleTrait>
{
    public bool Invoke(in VehicleTrait trait) => trait.team == Team && trait.entity != Entity;
}

public readonly record struct IsEnemyPredicate(Team Value) : IPredicate<VehicleTrait>
{
    public bool Invoke(in VehicleTrait trait) => trait.team != Value;
}

public readonly record struct IsTeamDropZonePredicate(Team Value) : IPredicate<DropZoneTrait>
{
    public bool Invoke(in DropZoneTrait trait) => trait.team == Value;
}

public readonly record struct IsCollectableAvailablePredicate : IPredicate<CollectableTrait>
{
    public bool Invoke(in CollectableTrait trait) => trait.state is CollectableState.Idle or CollectableState.Dropped;
}

/// <summary>Picks out of what is seen.</summary>
public static class TraitsUtils
{
    /// <summary>The first that fits; where none does, the result stays as it is.</summary>
    public static bool FindTrait<T, TPredicate>(List<T> traits, TPredicate predicate, ref T result)
        where TPredicate : struct, IPredicate<T>
    {
        foreach (ref readonly var trait in CollectionsMarshal.AsSpan(traits))
        {
            if (predicate.Invoke(trait))
            {
                result = trait;
                return true;
            }
        }

        return false;
    }

    /// <summary>All that fit, in place of what was in the list.</summary>
    public static void FindTraits<T, TPredicate>(List<T> traits, TPredicate predicate, List<T> result)
        where TPredicate : struct, IPredicate<T>
    {
        result.Clear();
        foreach (ref readonly var trait in CollectionsMarshal.AsSpan(traits))
        {
            if (predicate.Invoke(trait))
            {
                result.Add(trait);
            }
        }
    }
}
