using Zell.Clankers.Collections;

namespace Zell.Clankers.Road;

internal static class LobbyPlaces
{
    /// <summary>
    /// Puts a vehicle into a place of the lobby. Without one in particular it keeps its own, else takes the first free one, else the
    /// very first.
    /// </summary>
    public static void Put(ILocalPersistenceManager choices, VehicleId vehicle, int place)
    {
        if (place >= 0)
        {
            choices.SetVehicleSelected(vehicle, place);
        }
        else if (choices.IsVehicleSelected(vehicle))
        {
            return;
        }
        else if (choices.GetVehiclesSelected().Contains(VehicleId.None))
        {
            choices.AddVehicleSelected(vehicle);
        }
        else
        {
            choices.SetVehicleSelected(vehicle, 0);
        }
    }
}
