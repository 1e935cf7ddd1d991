using Zell.Clankers.Codecs;
using Zell.Clankers.Input;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// On the entity of a player: what everybody sees of the player. It outlives the player's entity, so that what is left of a player
/// can be found.
/// </summary>
public struct ClankersPlayerAttachedToPlayerState : ICleanupComponent
{
    public Entity ckPlayerEntity;
}

/// <summary>Gives every player an entity that all machines see, and tells there whether the player is ready.</summary>
public sealed class ClankersPlayerSpawnSystem(World world) : BaseClankersPlayerSpawnSystem(world)
{
    private readonly Query playerQuery = world.Query<ClankersPlayerAttachedToPlayerState, HcSimulationPlayer, PlayerInputComponent>();
    private readonly Query playerSpawnedQuery = world.Query<HcSimulationPlayer>().Without<ClankersPlayerAttachedToPlayerState>();
    private readonly Query playerDespawnedQuery = world.Query<ClankersPlayerAttachedToPlayerState>().Without<HcSimulationPlayer>();
    private ClankersPlayerSpawnedEventSystem clankersPlayerSpawnedEventSystem = null!;

    protected override void OnStartRunning()
    {
        base.OnStartRunning();
        clankersPlayerSpawnedEventSystem = World.System<ClankersPlayerSpawnedEventSystem>();
    }

    protected override void OnServerUpdate()
    {
        foreach (var player in playerDespawnedQuery.CopyEntities())
        {
            Entities.Destroy(Entities.Read<ClankersPlayerAttachedToPlayerState>(player).ckPlayerEntity);
            Entities.Remove<ClankersPlayerAttachedToPlayerState>(player);
        }

        foreach (var player in playerSpawnedQuery.CopyEntities())
        {
            Spawn(player);
        }

        foreach (var player in playerQuery)
        {
            var seen = player.Read<ClankersPlayerAttachedToPlayerState>().ckPlayerEntity;
            Entities.Write<ClankersPlayerComponent>(seen).IsReady = player.Read<PlayerInputComponent>().input.IsReady;
        }
    }

    protected override void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar)
    {
        var commands = Barrier.Commands;
        for (var index = 0; index < registrar.SpawnCount; index++)
        {
            var seen = HcNetUtility.CreateNetworkEntity<ClankersPlayerEntity>(commands);
            commands.Add<ClankersPlayerComponent>(seen);
            commands.Add<TeamComponent>(seen);
            commands.Add<HcOwnedByPlayer>(seen);
            registrar.RegisterNetEntity(commands, index, seen);
        }
    }

    private void Spawn(Entity player)
    {
        var playerId = Entities.Read<HcSimulationPlayer>(player).id;
        var seen = HcNetUtility.CreateNetworkEntity<ClankersPlayerEntity>(Entities);
        Entities.Add<ClankersPlayerComponent>(seen);
        Entities.Add<TeamComponent>(seen);
        Entities.Add(seen, new HcOwnedByPlayer { playerId = playerId });
        Entities.Add(player, new ClankersPlayerAttachedToPlayerState { ckPlayerEntity = seen });
        clankersPlayerSpawnedEventSystem.Emit(new ClankersPlayerSpawnedEvent(seen, playerId));
    }
}
