/*
 * Copies the state of coins, drop zones, vehicles and the game mode out of the entity world into
 * plain lists of values. Each update clears and refills the same lists, so a reader sees one
 * frame's picture and should not hold on to an index across updates. AgentTraits filters these
 * lists into each bot's own view through the predicates in TraitsUtils.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bots;

/// <summary>Looks at the match once for all bots, after the steps of each frame.</summary>
[UpdateIn<HcPostSimGroup>, UpdateAlways]
public sealed class TraitsSystem(World world) : EntitySystem(world)
{
    /// <summary>
    /// Given to every vehicle alike; it is not read from a component.
    /// </summary>
    private const int Capacity = 3;

    private readonly Query collectables = world.Query<CollectableComponent, Translation>();
    /// <summary>
    /// A zone without a team does not match and so never reaches the list.
    /// </summary>
    private readonly Query dropZones = world.Query<CollectableDropZoneComponent, TeamComponent, Translation>();
    private readonly Query vehicles = world.Query<VehicleEntity, Translation>();

    public List<CollectableTrait> CollectableTraits { get; } = new(64);

    public List<DropZoneTrait> DropZoneTraits { get; } = new(4);

    public List<VehicleTrait> VehicleTraits { get; } = new(8);

    /// <summary>As it was last, should there be none any more.</summary>
    public GamemodeComponent GameModeTrait { get; private set; }

    public bool TryFindVehicle(Entity entity, out VehicleTrait vehicle)
    {
        // FindTrait leaves its result untouched when nothing fits, so the default set here is what
        // the caller gets on failure.
        vehicle = default;
        return TraitsUtils.FindTrait(VehicleTraits, new IsVehiclePredicate(entity), ref vehicle);
    }

    protected override void OnUpdate()
    {
        LookAtCollectables();
        LookAtDropZones();
        LookAtVehicles();
        // The check skips the read when there is no game mode entity, which leaves the previous
        // value standing.
        if (Entities.HasSingleton<GamemodeComponent>())
        {
            GameModeTrait = Entities.Singleton<GamemodeComponent>();
        }
    }

    private void LookAtCollectables()
    {
        // Coins in every state are listed here; AgentTraits later keeps those that are Idle or
        // Dropped.
        CollectableTraits.Clear();
        foreach (var row in collectables)
        {
            ref readonly var coin = ref row.Read<CollectableComponent>();
            CollectableTraits.Add(new CollectableTrait
            {
                entity = row.Entity,
                position = row.Read<Translation>().Value,
                collectionDistance = coin.collectionDistance,
                state = coin.state,
            });
        }
    }

    private void LookAtDropZones()
    {
        DropZoneTraits.Clear();
        foreach (var row in dropZones)
        {
            DropZoneTraits.Add(new DropZoneTrait
            {
                entity = row.Entity,
                position = row.Read<Translation>().Value,
                team = row.Read<TeamComponent>().Value,
                collectionDistance = row.Read<CollectableDropZoneComponent>().collectionDistance,
                collectablesCount = Entities.TryRead<ScoreComponent>(row.Entity, out var score) ? score.Value : 0,
            });
        }
    }

    private void LookAtVehicles()
    {
        VehicleTraits.Clear();
        // The query asks only for the vehicle and its place, so a vehicle lacking any of the other
        // components is still listed, with a fallback for each. Without a team it gets None, which
        // IsEnemyPredicate counts as hostile to every vehicle that has a team. Without health it
        // counts as full, and without a collector as carrying nothing.
        foreach (var row in vehicles)
        {
            var entity = row.Entity;
            var gadget = Entities.TryRead<GadgetComponent>(entity, out var found) ? found : default;
            VehicleTraits.Add(new VehicleTrait
            {
                entity = entity,
                position = row.Read<Translation>().Value,
                team = Entities.TryRead<TeamComponent>(entity, out var team) ? team.Value : TeamComponent.Team.None,
                collectablesCapacity = Capacity,
                collectablesCount = Entities.TryRead<CollectorComponent>(entity, out var collector) ? collector.collectablesCount : 0,
                health = Entities.TryRead<HealthComponent>(entity, out var health) ? health.HealthPercent : 1,
                stunned = Entities.TryRead<StunnableComponent>(entity, out var stun) && stun.IsStunned,
                target = gadget.Target,
                gauge = gadget.IsInCooldown ? 1 - gadget.CooldownPercent : 1,
            });
        }
    }
}
