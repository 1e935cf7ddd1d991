using Zell.Clankers.Input;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Gives the vehicles what their players do in this tick, as far as this machine knows it: a client knows it of its own player only.
/// Before and after the game nobody drives, and the dead only brake.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class LocalVehicleInputSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query vehicles = world.Query<VehicleControl>();
    private readonly Query ownedVehicles = world.Query<VehicleControl, HcOwnedByPlayer>();
    private readonly Query mortalVehicles = world.Query<VehicleControl, HealthComponent>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (Entities.HasSingleton<GamemodeComponent>() && Entities.Singleton<GamemodeComponent>().state != GamemodeState.Playing)
        {
            foreach (var vehicle in vehicles)
            {
                vehicle.Write<VehicleControl>() = default;
            }

            return;
        }

        CopyInputs();
        foreach (var vehicle in mortalVehicles)
        {
            if (vehicle.Read<HealthComponent>().Health <= 0)
            {
                vehicle.Write<VehicleControl>() = new VehicleControl { Brake = true };
            }
        }
    }

    private void CopyInputs()
    {
        var players = World.System<PlayerLookupSystem>();
        foreach (var vehicle in ownedVehicles)
        {
            if (!players.TryGetPlayerInfoFromId(vehicle.Read<HcOwnedByPlayer>().playerId, out var owner))
            {
                continue;
            }

            if (Entities.Has<HcNetClientRemotePlayer>(owner.playerEntity))
            {
                // What the server has told of is done, and nobody does it again in each tick that is foretold from there. Nor does anybody
                // know whether a trigger that is pulled too early will still be pulled when the gadget is ready.
                ref var control = ref vehicle.Write<VehicleControl>();
                (control.Actions, control.Gadget) = (PlayerInputActions.None, false);
            }
            else if (Entities.TryRead<PlayerInputComponent>(owner.playerEntity, out var sampled))
            {
                vehicle.Write<VehicleControl>() = new VehicleControl
                {
                    Steering = sampled.input.Steering,
                    Throttle = sampled.input.Throttle,
                    Brake = sampled.input.Brake,
                    Actions = sampled.input.Actions,
                    Gadget = sampled.input.Gadget,
                };
            }
        }
    }
}
