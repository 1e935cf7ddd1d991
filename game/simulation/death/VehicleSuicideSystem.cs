/*
 * Turns a player's suicide command into lethal pending damage on the vehicle which
 * VehicleSpawnSystem finds for that player. It does so on the authoritative side only. Nothing
 * dies here: the damage and its source wait in HealthComponent for other code to apply.
 */
using Zell.Clankers.Input;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Lets players give up their vehicles. Who plays alone can name somebody who gets the credit; where others play along, nobody gets it.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehicleSuicideSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query players = world.Query<HcSimulationPlayer, PlayerInputComponent>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (!IsAuthoritative)
        {
            return;
        }

        var vehicles = World.System<VehicleSpawnSystem>();
        foreach (var player in players)
        {
            var command = player.Read<PlayerInputComponent>().input.Command;
            if (command.Id == PlayerCommandId.VehicleSuicide
                && vehicles.TryGetVehicleEntityFromPlayerId(player.Read<HcSimulationPlayer>().id, out var vehicle))
            {
                // The default's id 0 means no player to HealthReachedZeroEvent, and it stays
                // whenever the world has an HcNetServerSystem.
                var killer = default(PlayerInfo);
                if (World.Find<HcNetServerSystem>() is null)
                {
                    World.System<PlayerLookupSystem>().TryGetPlayerInfoFromId(command.Arg0, out killer);
                }

                ref var health = ref Entities.Write<HealthComponent>(vehicle);
                // Replaces damage already pending instead of adding to it; the full maximum is
                // enough however much health is left.
                health.DamagePendingToApply = health.MaxHealth;
                health.DamageSourcePlayerUniqueId = killer.uniqueId;
            }
        }
    }
}
