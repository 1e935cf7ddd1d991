using Zell.Clankers.Simulation;

namespace Zell.Clankers.Collections;

/// <summary>What the player has chosen on this machine. Every change is kept at once.</summary>
public interface ILocalPersistenceManager
{
    /// <summary>Whether somebody is logged in; before that there are only the defaults, and nothing is kept.</summary>
    bool IsReady();

    /// <summary>Whether the player has to hear that the disk takes nothing, so that all lasts only until the program ends. True once.</summary>
    /// <param name="mayTry">Whether the disk may be tried first, for which the picture stands still.</param>
    bool TakeWarning(bool mayTry);

    /// <summary>Whether the player is called as his account is. A guest brings a name of his own.</summary>
    bool HasAccountName => true;

    /// <summary>Empty until a name was chosen.</summary>
    string GetPlayerName();

    void SetPlayerName(string name);

    GamemodeIdentifier GetGameModeSelected();

    void SetGameMode(GamemodeIdentifier mode);

    /// <summary>One for each place in the lobby; <see cref="VehicleId.None"/> for an empty one. The list is the caller's own.</summary>
    List<VehicleId> GetVehiclesSelected();

    /// <summary>Puts a vehicle into a place. It leaves any other that it had.</summary>
    void SetVehicleSelected(VehicleId vehicleId, int position);

    void RemoveVehicleSelected(VehicleId vehicleId);

    /// <summary>Puts a vehicle into the first empty place, if there is one.</summary>
    void AddVehicleSelected(VehicleId vehicleId);

    bool IsVehicleSelected(VehicleId vehicleId);

    void ResetLocalData();
}
