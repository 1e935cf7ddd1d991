using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>The screens around a match, each alone.</summary>
public static class ScreenScenes
{
    /// <summary>Lets <see cref="Showcase"/> know them.</summary>
    public static void Register() => Showcase.Add("lobby", ShowLobby);

    private static void ShowLobby()
    {
        new SceneObject("Program").Add<ShownContext>();
        Runtime.Current.Content.LoadScene("scenes/meta").Now();
        new SceneObject("Script").Add<LobbyScript>();
    }

    /// <summary>Goes through the states of the lobby.</summary>
    private sealed class LobbyScript : Behaviour
    {
        protected override void OnStart()
        {
            var container = ContextRoot.GetContainerByIdentifier(ContextId.Meta);
            var (view, top) = (container.Resolve<LobbyView>(), container.Resolve<MetaTopHudView>());
            var (vehicles, pilots) = (container.Resolve<VehicleMetaViewProvider>(), container.Resolve<PilotMetaViewProvider>());
            StartRoutine(Run());

            System.Collections.IEnumerator Run()
            {
                yield return null;
                view.AddVehicle(0, "Buggy", 2, vehicles.GetVehicle(VehicleId.Jeep), _ => { });
                view.AddVehicle(1, "Hauler", 1, vehicles.GetVehicle(VehicleId.Hauler), _ => { });
                view.AddVehiclePlusButton(2, _ => { });
                view.AddPilot(pilots.GetPilot(pilots.GetPilotsIdList()[0]));
                top.SetPlayerName("MaximilianThunderwheelTheThird1");
                top.SetCoins(1250);
                view.SetGameMode(GamemodeIdentifier.VorazAreVude, "Coin Haul");
                view.SetCogbitsBagInfo(12, 60, 3725);
                view.SetToyBoxInfo(40, 100, 0);
                view.PlayInAnimation(null);
            }
        }
    }
}
