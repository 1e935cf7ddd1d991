using Zell.Clankers.Codecs;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Knows the kinds of projectiles of a match, and creates on a client those that the server tells of.</summary>
public sealed class ProjectileSpawnSystem(World world) : BaseProjectileSpawnSystem(world)
{
    private readonly HashSet<int> missingTypes = [];
    private HcEntityPrefabMappings projectilePrefabs = new([], []);

    /// <summary>Finds the template of a projectile and the number of its kind. There is none for a gadget that launches nothing.</summary>
    public bool TryGetPrefabData(Hash128 projectilePrefabGuid, out int typeId, out Entity prefab)
    {
        prefab = default;
        return projectilePrefabs.GuidToIndexMap.TryGetValue(projectilePrefabGuid, out typeId)
            && projectilePrefabs.IndexToEntityMap.TryGetValue(typeId, out prefab);
    }

    protected override void OnStartRunning()
    {
        base.OnStartRunning();
        projectilePrefabs = new HcEntityPrefabLocator<ProjectileEntity>(Entities).BuildIndexGuidEntityMappings();
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            var typeId = registrar.GetSpawnRequest(index).Snapshot.ProjectileTypeIdentifierValueValue;
            if (projectilePrefabs.IndexToEntityMap.TryGetValue(typeId, out var prefab))
            {
                registrar.RegisterNetEntity(Barrier.Commands, index, Barrier.Commands.Instantiate(prefab));
            }
            else if (missingTypes.Add(typeId))
            {
                EngineLog.Error($"The server has a projectile of kind {typeId}, for which there is no template here.");
            }
        }
    }

    /// <summary>The player's own shots fly at once; the server's word of them, which comes later, must not make a second one.</summary>
    protected override void OnClientAttachPredicted(in PredictedEntityAttacher attacher)
    {
        foreach (var projectile in PredictedEntitiesQuery)
        {
            var typeId = projectile.Read<ProjectileTypeIdentifier>().Value;
            var owner = projectile.Read<ProjectileOwner>().Value.netEntId;
            var spawnedTick = projectile.Read<HcNetPredictedEntitySpawn>().spawnedTick;
            for (var index = 0; index < attacher.SpawnCount; index++)
            {
                var snapshot = attacher.GetSpawnRequest(index).Snapshot;
                if (snapshot.ProjectileTypeIdentifierValueValue == typeId
                    && snapshot.ProjectileOwnerValueValue.netEntId == owner
                    && snapshot.tick - spawnedTick <= HcNetPredictedEntitySpawn.MaxLifeTime
                    && attacher.RequestAttachment(projectile.Entity, index))
                {
                    break;
                }
            }
        }
    }
}
