/*
 * Runs all gadgets once per prediction update. It first takes one snapshot of everything that can
 * be targeted, then for each gadget ranks the candidates, stores the best as its target, settles
 * the trigger and lets the activation logic decide whether it acts. The ranked candidates stay
 * available by entity until the next update clears them.
 */
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Finds targets for all gadgets and fires those whose triggers are pulled.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class GadgetSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query targetsQuery = world.Query<TargetableData, StunnableComponent, Translation, Rotation>();
    private readonly Query gadgets = world.Query<GadgetComponent, GadgetInput, Translation, Rotation>().With<HcNetEntity>();
    private readonly List<PossibleTarget> targets = [];
    /// <summary>
    /// Scratch list for the gadget at hand: its target must be picked before the next search reuses
    /// it.
    /// </summary>
    private readonly List<TargetCandidateData> found = [];
    private readonly EntityLists<TargetCandidateData> targetsData = new();

    /// <summary>What a gadget can aim at in this tick.</summary>
    public TargetCandidateListForEntity GetTargetCandidateListForEntity(Entity entity) => new(targetsData, entity);

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var table = World.System<StunnedStatesTableSystem>().StunnedStatesTable;
        var tick = new GadgetTick
        {
            Entities = Entities,
            Physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld,
            Projectiles = World.System<ProjectileSpawnSystem>(),
            Stuns = World.System<StunnedTargetSystem>().CreateRequester(),
            Impulses = World.System<ImpulseSystem>().CreateRequester(),
            Commands = Barrier.Commands,
        };
        // Taken once before the loop, so that every gadget chooses from the same poses, health and
        // stuns.
        GatherTargets(tick.Physics);
        targetsData.Clear();
        foreach (var row in gadgets)
        {
            ref var gadget = ref row.Write<GadgetComponent>();
            var pose = Entities.PoseOf(row.Entity, tick.Physics);
            FindTargets(row.Entity, gadget.GadgetData, pose, table);
            gadget.Target = GadgetTargetPrioritizationLogic.GetTargetEntity(found, 0);
            ref var input = ref row.Write<GadgetInput>();
            // The target must be set by now, as an automatic trigger follows it and ignores the
            // driver. Without GadgetAutoInput or VehicleControl the input keeps its value.
            input.IsActivated = row.Has<GadgetAutoInput>()
                ? gadget.HasTarget
                : row.Has<VehicleControl>() ? row.Read<VehicleControl>().Gadget : input.IsActivated;
            // Called even without a pulled trigger, because it also counts down the times. With
            // NumShoots 1 and Cooldown 2, a counted shot leaves in the tick of the trigger and the
            // 2 seconds start at once.
            if (GadgetActivationLogic.UpdateActivation(ref gadget, input.IsActivated, FixedDeltaTime))
            {
                var owner = new HcNetEntityReference(row.Entity, row.Read<HcNetEntity>());
                // Where CanSpawn says no, the shot is still counted and the cooldown still starts;
                // only the projectile is not created.
                GadgetExecutionLogic.ExecuteGadget(ref gadget, owner, pose, tick, CanSpawn(row, allowEcsStructuralChanges));
            }
        }
    }

    private void GatherTargets(PhysicsWorld physics)
    {
        targets.Clear();
        foreach (var row in targetsQuery)
        {
            targets.Add(new PossibleTarget(
                row.Entity,
                Entities.PoseOf(row.Entity, physics),
                row.Read<TargetableData>(),
                row.Read<StunnableComponent>(),
                HealthComponentUtils.GetEntityHealthComponent(row.Entity, Entities).Health,
                TeamComponentUtils.GetEntityTeamComponent(row.Entity, Entities)));
        }
    }

    private void FindTargets(Entity owner, GadgetData gadget, in RigidPose pose, StunnedStatesTable table)
    {
        var team = TeamComponentUtils.GetEntityTeamComponent(owner, Entities);
        GadgetTargetSelectionLogic.FindAndPrioritizeTargets(
            gadget, owner, pose, team, CollectionsMarshal.AsSpan(targets), table, found);
        // Copied per owner, because other code can ask for these candidates after the scratch list
        // has moved on.
        foreach (var candidate in found)
        {
            targetsData.Add(owner, candidate);
        }
    }

    /// <summary>A client launches only what its own player shoots, and only once.</summary>
    private bool CanSpawn(in Row vehicle, bool allowEcsStructuralChanges) => IsAuthoritative
        || (allowEcsStructuralChanges && vehicle.Has<HcOwnedByPlayer>() && vehicle.Read<HcOwnedByPlayer>().playerId == LocalPlayerId);
}
