using System.Collections;
using Orvane.Core;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;

namespace Zell.Clankers.Road;

/// <summary>Hands what the player has chosen in the lobby to those who make the match, and closes the curtain.</summary>
public sealed class LobbyToGameplayConfigurator(
    ITransitionView transitionView,
    LevelManager levelManager,
    GamemodeManager gamemodeManager,
    MultiplayerContext multiplayerContext,
    VehicleManager vehicleManager,
    PilotManager pilotManager,
    ILocalPersistenceManager localPersistenceManager,
    InventoryManager inventoryManager)
{
    private const string RoofTop = "RoofTop";
    private const string PlayGround = "PlayGround";

    /// <summary>The match can be left for; the curtain is closed.</summary>
    public event Action? AllSetUpEvent;

    public void DoSetup()
    {
        SetVehicle();
        SetPilot();
        SetGameMode();
        SetConnectionMode();
    }

    /// <summary>The first of the lobby's places that isn't empty. After a loss he may come back with any of the others.</summary>
    public void SetVehicle()
    {
        var chosen = localPersistenceManager.GetVehiclesSelected().Select(id => vehicleManager.GetVehicle(id)).OfType<Vehicle>().ToList();
        var first = chosen.FirstOrDefault() ?? vehicleManager.Vehicles[0];
        ChooseVehicle(first.vehicleName, vehicleManager, inventoryManager);
        foreach (var vehicle in chosen.Where(vehicle => !inventoryManager.IsReady() || FindOwned(vehicle, inventoryManager) is not null))
        {
            vehicleManager.AddChoice(vehicle, LevelOf(vehicle, inventoryManager));
        }
    }

    /// <summary>With all upgrades that the player has bought for it, if anybody knows them.</summary>
    internal static void ChooseVehicle(string name, VehicleManager vehicles, InventoryManager inventory)
    {
        vehicles.VehicleToPlay = name;
        vehicles.LevelToPlay = vehicles.GetVehicle(name) is { } vehicle ? LevelOf(vehicle, inventory) : 0;
    }

    public void SetPilot() => pilotManager.SelectedPilot = pilotManager.GetContentNamesList()[0];

    public void SetGameMode()
    {
        switch (localPersistenceManager.GetGameModeSelected())
        {
            case GamemodeIdentifier.VorazAreVude:
                GotoRoofTop();
                break;
            case GamemodeIdentifier.FreeRoam:
                GotoPlayGround();
                break;
            case var gameMode:
                throw new ArgumentOutOfRangeException(nameof(gameMode), gameMode, "Nothing is known to play in that game mode.");
        }
    }

    public void SetConnectionMode() => multiplayerContext.DesiredConnectionMode = localPersistenceManager.GetGameModeSelected() switch
    {
        GamemodeIdentifier.VorazAreVude => MultiplayerContext.ConnectionMode.Client,
        GamemodeIdentifier.FreeRoam => MultiplayerContext.ConnectionMode.SinglePlayer,
        var gameMode => throw new ArgumentOutOfRangeException(nameof(gameMode), gameMode, "Nobody knows with whom it is played."),
    };

    public void GotoRoofTop() => Goto(RoofTop, GamemodeIdentifier.VorazAreVude);

    public void GotoPlayGround()
    {
        levelManager.NumOfSingleplayerBots = 0;
        Goto(PlayGround, GamemodeIdentifier.FreeRoam);
    }

    /// <summary>Here the player drives, whatever the lobby of developers was told before.</summary>
    private void Goto(string level, GamemodeIdentifier gameMode)
    {
        levelManager.RunWithAI = false;
        levelManager.LevelToPlay = level;
        gamemodeManager.DesiredGamemodeId = gamemodeManager.GetGamemodeIndex(gameMode);
        StaticLifecycleHub.GetInstance().StartStepRoutine(Leave());
    }

    private IEnumerator Leave()
    {
        yield return transitionView.TransitionIn();
        AllSetUpEvent?.Invoke();
    }

    private static int LevelOf(Vehicle vehicle, InventoryManager inventory) =>
        Math.Clamp((FindOwned(vehicle, inventory)?.L ?? 1) - 1, 0, VehicleManager.VehicleLevels - 1);

    private static ClankersVehicleDto? FindOwned(Vehicle vehicle, InventoryManager inventory) =>
        inventory.IsReady() ? inventory.GetVehicleData((ItemType)vehicle.vehicleItemType) : null;
}
