using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Finds targets for all gadgets and fires those whose triggers are pulled.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
[UpdateAfter<RaycastPerformRequestsSystem>]
[UpdateBefore<HcNetPhysicsStepSystem>]
public sealed class GadgetSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query targetsQuery = world.Query<TargetableData, StunnableComponent, Translation, Rotation>();
    private readonly Query gadgets = world.Query<GadgetComponent, GadgetInput, Translation, Rotation>().With<HcNetEntity>();
    private readonly List<PossibleTarget> targets = [];
    private readonly List<TargetCandidateData> found = [];
    private readonly EntityLists<TargetCandidateData> targetsData = new();

    /// <summary>What a gadget can aim at in this tick.</summary>
    public TargetCandidateListForEntity GetTargetCandidateListForEntity(Entity entity) => new(targetsData, entity);

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        var table = World.System<StunnedStatesTableSystem>().StunnedStatesTable;
        GatherTargets(physics);
        targetsData.Clear();
        foreach (var row in gadgets)
        {
            ref var gadget = ref row.Write<GadgetComponent>();
            var pose = Entities.PoseOf(row.Entity, physics);
            gadget.Target = FindTargets(row.Entity, gadget.GadgetData, pose, table);
            ref var input = ref row.Write<GadgetInput>();
            input.IsActivated = row.Has<GadgetAutoInput>()
                ? gadget.HasTarget
                : row.Has<VehicleControl>() ? row.Read<VehicleControl>().Gadget : input.IsActivated;
            if (GadgetActivationLogic.UpdateActivation(ref gadget, input.IsActivated, FixedDeltaTime))
            {
                GadgetActivationLogic.OnGadgetExecution(ref gadget, gadget.HasTarget);
                Execute(row, gadget, pose, physics, CanSpawn(row, allowEcsStructuralChanges));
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
                row.Has<HealthComponent>() ? row.Read<HealthComponent>().Health : 0,
                TeamComponentUtils.GetEntityTeamComponent(row.Entity, Entities)));
        }
    }

    /// <summary>Lists the targets of a gadget and returns the best.</summary>
    private Entity FindTargets(Entity owner, GadgetData gadget, in RigidPose pose, StunnedStatesTable table)
    {
        found.Clear();
        var team = TeamComponentUtils.GetEntityTeamComponent(owner, Entities);
        GadgetTargetSelectionLogic.FindTargets(gadget, owner, pose, team, CollectionsMarshal.AsSpan(targets), table, found);
        GadgetTargetPrioritizationLogic.SortTargetList(found);
        foreach (var candidate in found)
        {
            targetsData.Add(owner, candidate);
        }

        return found.Count > 0 ? found[0].Entity : Entity.Null;
    }

    /// <summary>A client launches only what its own player shoots, and only once.</summary>
    private bool CanSpawn(in Row vehicle, bool allowEcsStructuralChanges) => IsAuthoritative
        || (allowEcsStructuralChanges && vehicle.Has<HcOwnedByPlayer>() && vehicle.Read<HcOwnedByPlayer>().playerId == LocalPlayerId);

    private void Execute(in Row vehicle, in GadgetComponent gadget, in RigidPose pose, PhysicsWorld physics, bool canSpawn)
    {
        var data = gadget.GadgetData;
        var owner = new HcNetEntityReference(vehicle.Entity, vehicle.Read<HcNetEntity>());
        var projectiles = World.System<ProjectileSpawnSystem>();
        if (projectiles.TryGetPrefabData(data.ProjectileData.ProjectilePrefabGuid, out var typeId, out var prefab))
        {
            // A gadget that waits for a target acts in every tick until there is one.
            if (canSpawn && (gadget.HasTarget || !data.ShootCountOnSuccessfulHit))
            {
                Launch(prefab, typeId, owner, gadget, GetLaunchPose(gadget, pose, physics));
            }
        }
        else if (gadget.HasTarget)
        {
            World.System<StunnedTargetSystem>().CreateRequester()
                .Request(new StunTargetRequest(gadget.Target, owner, data.DamageData, data.StunnedDataId));
            World.System<ImpulseSystem>().CreateRequester()
                .Request(new ImpulseRequest(data.ImpulseData, pose.Position, pose.Rotation.Forward(), gadget.Target));
        }
    }

    private RigidPose GetLaunchPose(in GadgetComponent gadget, in RigidPose owner, PhysicsWorld physics)
    {
        Vector3? aimPoint = gadget.HasTarget
            ? Entities.PoseOf(gadget.Target, physics).ToWorld(Entities.Read<TargetableData>(gadget.Target).TargetCenterOffset)
            : null;
        return GadgetExecutionLogic.GetProjectileSpawnPositionAndRotation(gadget.GadgetData.ProjectileData, owner, aimPoint);
    }

    private void Launch(Entity prefab, int typeId, in HcNetEntityReference owner, in GadgetComponent gadget, in RigidPose pose)
    {
        var commands = Barrier.Commands;
        var projectile = commands.Instantiate(prefab);
        commands.Add(projectile, new ProjectileTypeIdentifier { Value = typeId });
        commands.Add(projectile, new ProjectileOwner { Value = owner });
        commands.Add(projectile, new Translation { Value = pose.Position });
        commands.Add(projectile, new Rotation { Value = pose.Rotation });
        commands.Add(projectile, new ProjectileTargetComponent { Value = new HcNetEntityReference(gadget.Target) });
        commands.Add(projectile, new ProjectileStunData
        {
            StunnedStateId = gadget.GadgetData.StunnedDataId,
            DamageData = gadget.GadgetData.DamageData,
            ImpulseData = gadget.GadgetData.ImpulseData,
        });
    }
}
