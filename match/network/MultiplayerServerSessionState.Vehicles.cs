using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Matches;

/// <summary>Who may have which vehicle, when he joins and when he comes back after a loss.</summary>
public sealed partial class MultiplayerServerSessionState : IVehicleOwnership
{
    public int GetVehicle(long uniquePlayerId, int desired) => GetVehicle(
        configuration.PlayerAuthentications.FirstOrDefault(
            player => TryGetPlayerUniqueIdFromAuthToken(player.Token, out var uniqueId) && uniqueId == uniquePlayerId),
        desired);

    /// <summary>The type that the player gets: the one that he wants, if there is such a type and he has it.</summary>
    private int GetVehicle(AuthenticatedPlayerData? player, int desired)
    {
        if (player is not { VehicleTypes: [var first, ..] types })
        {
            return desired >= 0 && desired < configuration.VehicleTypeCount ? desired : 0;
        }

        // He has each vehicle at one level, whatever he asks for.
        return types.FirstOrDefault(type => type / VehicleManager.VehicleLevels == desired / VehicleManager.VehicleLevels, first);
    }
}
