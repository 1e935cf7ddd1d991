using Zell.Clankers.Services;
using Zell.Clankers.Collections;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Road;

public sealed class LocalPersistenceTests : IDisposable
{
    private const string FileName = "LocalPersistedData_100000000_0.json";

    private readonly Runtime runtime = new();
    private readonly IdentityManager identity = new(new KnownPlayer());

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void ChoicesAreKeptForWhoeverIsLoggedIn()
    {
        var local = new LocalPersistenceManager(identity);
        Assert.False(local.IsReady());
        identity.LoginPlayer();
        Assert.Equal("""{"playerName":"","gameModeSelected":"VorazAreVude","vehiclesSelected":[1,0,0]}""", runtime.DataFolder.ReadText(FileName));

        local.SetPlayerName("Ada \"the\" Fast");
        local.SetGameMode(GamemodeIdentifier.FreeRoam);
        local.AddVehicleSelected(VehicleId.Tank);
        local.SetVehicleSelected(VehicleId.Tank, 0);
        local.AddVehicleSelected(VehicleId.Racer);
        local.RemoveVehicleSelected(VehicleId.Tank);

        var next = new LocalPersistenceManager(identity);
        Assert.Equal(("Ada \"the\" Fast", GamemodeIdentifier.FreeRoam), (next.GetPlayerName(), next.GetGameModeSelected()));
        Assert.Equal([VehicleId.None, VehicleId.Racer, VehicleId.None], next.GetVehiclesSelected());
        Assert.Throws<ArgumentOutOfRangeException>(() => next.SetVehicleSelected(VehicleId.Jeep, 3));
    }

    [Theory]
    [InlineData("""{"playerName":"Ada","gameM""")]
    [InlineData("")]
    [InlineData("""{"playerName":"Ada","vehiclesSelected":null}""")]
    public void ABrokenFileIsKeptBesideAndTheGameStartsAnew(string text)
    {
        runtime.DataFolder.Write(FileName, text);
        identity.LoginPlayer();
        var local = new LocalPersistenceManager(identity);

        Assert.Equal("", local.GetPlayerName());
        Assert.Equal([VehicleId.Jeep, VehicleId.None, VehicleId.None], local.GetVehiclesSelected());
        Assert.Equal(text, runtime.DataFolder.ReadText(FileName + ".unreadable"));
        local.SetPlayerName("Bea");
        Assert.Equal("Bea", new LocalPersistenceManager(identity).GetPlayerName());
    }

    [Fact]
    public void WhatTheDiskRefusesIsTriedAgain()
    {
        identity.LoginPlayer();
        var local = new LocalPersistenceManager(identity);
        var obstacle = runtime.DataFolder.PathOf(FileName + ".new");
        Directory.CreateDirectory(obstacle);
        Assert.Equal((false, true, false), (local.TakeWarning(mayTry: false), local.TakeWarning(mayTry: true), local.TakeWarning(mayTry: true)));
        local.SetPlayerName("Ada");
        Assert.Equal("Ada", local.GetPlayerName());

        Directory.Delete(obstacle);
        local.Dispose();
        Assert.Equal("Ada", new LocalPersistenceManager(identity).GetPlayerName());
    }

    /// <summary>Who comes from a match only tries the disk.</summary>
    [Fact]
    public void WhatWasChosenInAnotherWindowStays()
    {
        identity.LoginPlayer();
        var local = new LocalPersistenceManager(identity);
        new LocalPersistenceManager(identity).SetVehicleSelected(VehicleId.Racer, 1);
        Assert.False(local.TakeWarning(mayTry: true));
        Assert.True(new LocalPersistenceManager(identity).IsVehicleSelected(VehicleId.Racer));
    }

    /// <summary>Is logged in at once.</summary>
    private sealed class KnownPlayer : IIdentity
    {
        public bool IsNativeInstanceAvailable => true;

        public Result AutomaticLogin(
            VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
        {
            handler = null;
            onSuccess(new VantorIdentityLoginSucceeded(100000000, 0, null));
            return Result.VANTOR_RESULT_OK;
        }

        public void Dispose()
        {
        }
    }
}
