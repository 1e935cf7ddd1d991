using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Matches;

/// <summary>The choices of somebody who plays past the menus, or of no person at all. Nothing of them is kept.</summary>
public sealed class GuestPersistenceManager : ILocalPersistenceManager
{
    private readonly VehicleId[] vehicles = new VehicleId[3];
    private string playerName = PlayerName.Usual;
    private GamemodeIdentifier gamemode = GamemodeIdentifier.VorazAreVude;

    public bool HasAccountName => false;

    public bool TakeWarning(bool mayTry) => false;

    public bool IsReady() => true;

    public string GetPlayerName() => playerName;

    public void SetPlayerName(string name) => playerName = name;

    public GamemodeIdentifier GetGameModeSelected() => gamemode;

    public void SetGameMode(GamemodeIdentifier mode) => gamemode = mode;

    public List<VehicleId> GetVehiclesSelected() => [.. vehicles];

    public void SetVehicleSelected(VehicleId vehicleId, int position)
    {
        RemoveVehicleSelected(vehicleId);
        vehicles[position] = vehicleId;
    }

    public void RemoveVehicleSelected(VehicleId vehicleId) => vehicles.AsSpan().Replace(vehicleId, VehicleId.None);

    public void AddVehicleSelected(VehicleId vehicleId)
    {
        if (!IsVehicleSelected(vehicleId) && Array.IndexOf(vehicles, VehicleId.None) is >= 0 and var position)
        {
            vehicles[position] = vehicleId;
        }
    }

    public bool IsVehicleSelected(VehicleId vehicleId) => vehicles.Contains(vehicleId);

    public void ResetLocalData()
    {
        Array.Clear(vehicles);
        playerName = "";
        gamemode = GamemodeIdentifier.VorazAreVude;
    }
}
