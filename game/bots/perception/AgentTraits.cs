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
        TraitsUtils.FindTrait(seen.VehicleTraits, new IsVehiclePredicate(own), ref vehicleTrait);
        var team = vehicleTrait.team;
        TraitsUtils.FindTraits(seen.VehicleTraits, new IsEnemyPredicate(team), enemiesTraits);
        TraitsUtils.FindTraits(seen.VehicleTraits, new IsAllyPredicate(team, own), alliesTraits);
        TraitsUtils.FindTraits(seen.DropZoneTraits, new IsTeamDropZonePredicate(team), dropZonesTraits);
        TraitsUtils.FindTraits(seen.CollectableTraits, new IsCollectableAvailablePredicate(), collectableTraits);
    }
}
