using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Road;

namespace Zell.Clankers.Tests.Road;

public class LobbyPlacesTests
{
    private const VehicleId Jeep = VehicleId.Jeep;
    private const VehicleId Tank = VehicleId.Tank;
    private const VehicleId Racer = VehicleId.Racer;
    private const VehicleId Scout = VehicleId.Scout;
    private const VehicleId None = VehicleId.None;

    /// <summary>The first vehicle is the one that is driven.</summary>
    [Theory]
    [InlineData(-1, Racer, new[] { Jeep, None, None }, new[] { Racer, Jeep, None })]
    [InlineData(-1, Racer, new[] { Jeep, Tank, None }, new[] { Racer, Tank, Jeep })]
    [InlineData(-1, Racer, new[] { Jeep, Tank, Racer }, new[] { Racer, Tank, Jeep })]
    [InlineData(-1, Racer, new[] { Jeep, Tank, Scout }, new[] { Racer, Tank, Scout })]
    [InlineData(-1, Jeep, new[] { Jeep, Tank, None }, new[] { Jeep, Tank, None })]
    [InlineData(-1, Racer, new[] { None, Tank, None }, new[] { Racer, Tank, None })]
    [InlineData(0, Racer, new[] { Jeep, None, Tank }, new[] { Racer, Jeep, Tank })]
    [InlineData(2, Racer, new[] { Jeep, None, None }, new[] { Racer, None, Jeep })]
    [InlineData(1, Racer, new[] { Jeep, Tank, Scout }, new[] { Racer, Jeep, Scout })]
    [InlineData(1, Racer, new[] { Jeep, Tank, Racer }, new[] { Racer, Jeep, None })]
    [InlineData(2, Jeep, new[] { Jeep, Tank, None }, new[] { Jeep, Tank, None })]
    public void WhatIsSelectedStandsInFront(int opened, VehicleId selected, VehicleId[] before, VehicleId[] after)
    {
        var choices = new GuestPersistenceManager();
        foreach (var (place, vehicle) in before.Index().Where(entry => entry.Item != None))
        {
            choices.SetVehicleSelected(vehicle, place);
        }

        LobbyPlaces.Put(choices, selected, opened);

        Assert.Equal(after, choices.GetVehiclesSelected());
    }
}
