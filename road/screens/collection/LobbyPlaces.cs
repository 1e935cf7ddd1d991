using Zell.Clankers.Collections;

namespace Zell.Clankers.Road;

internal static class LobbyPlaces
{
    private const int Front = 0;

    /// <summary>
    /// Puts a vehicle in front, where it will be driven. The one that stood there moves to the side place that was opened, else to the
    /// one that has just become free, else to any free one. Without one it goes.
    /// </summary>
    /// <param name="choices">What the player has chosen.</param>
    /// <param name="vehicle">The one that he takes now.</param>
    /// <param name="opened">The place from which he went to choose, or -1.</param>
    public static void Put(ILocalPersistenceManager choices, VehicleId vehicle, int opened)
    {
        var places = choices.GetVehiclesSelected();
        var (old, left) = (places[Front], places.IndexOf(vehicle));
        if (left == Front)
        {
            return;
        }

        choices.SetVehicleSelected(vehicle, Front);
        var next = opened > Front ? opened : left > Front ? left : places.IndexOf(VehicleId.None, Front + 1);
        if (old != VehicleId.None && next > Front)
        {
            choices.SetVehicleSelected(old, next);
        }
    }
}
