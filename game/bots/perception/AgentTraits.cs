using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>The match as one bot sees it: who is with it, who against it, and what it can fetch.</summary>
public sealed class AgentTraits
{
    /// <summary>The bot's own vehicle.</summary>
    public VehicleTrait vehicleTrait;

    public List<VehicleTrait> enemiesTraits { get; } = new(8);

    public List<VehicleTrait> alliesTraits { get; } = new(8);

    /// <summary>Where the bot may bring coins.</summary>
    public List<DropZoneTrait> dropZonesTraits { get; } = new(4);

    /// <summary>The coins that lie about.</summary>
    public List<CollectableTrait> collectableTraits { get; } = new(64);

    public void Update(TraitsSystem seen, Entity own)
    {
        if (seen.TryFindVehicle(own, out var vehicle))
        {
            vehicleTrait = vehicle;
        }

        enemiesTraits.Clear();
        alliesTraits.Clear();
        foreach (var other in seen.VehicleTraits)
        {
            if (other.team != vehicleTrait.team)
            {
                enemiesTraits.Add(other);
            }
            else if (other.entity != vehicleTrait.entity)
            {
                alliesTraits.Add(other);
            }
        }

        dropZonesTraits.Clear();
        foreach (var zone in seen.DropZoneTraits)
        {
            if (zone.team == vehicleTrait.team)
            {
                dropZonesTraits.Add(zone);
            }
        }

        collectableTraits.Clear();
        foreach (var coin in seen.CollectableTraits)
        {
            if (coin.state is CollectableState.Idle or CollectableState.Dropped)
            {
                collectableTraits.Add(coin);
            }
        }
    }
}
