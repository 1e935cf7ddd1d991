using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>The screens around a match, each alone.</summary>
public static class ScreenScenes
{
    private const string LongName = "MaximilianThunderwheelTheThird1";

    private static readonly VehicleId[] Everything = [VehicleId.Jeep, VehicleId.Tank, VehicleId.Hauler, VehicleId.Racer, VehicleId.Scout];

    private static readonly (VehicleId Id, int Level)[] Three = [(VehicleId.Racer, 5), (VehicleId.Tank, 3), (VehicleId.Scout, 1)];

    /// <summary>Lets <see cref="Showcase"/> know them.</summary>
    public static void Register()
    {
        Showcase.Add("lobby", () => ScreenScript.Open(
            null,
            script => ShowLobby(script, LongName, 12, 40, 0, [(VehicleId.Jeep, 2), (VehicleId.Hauler, 1), (VehicleId.None, 0)]),
            ShowUsualLobby,
            script => ShowLobby(script, "Pip", 0, 99, 0, [(VehicleId.None, 0), (VehicleId.None, 0), (VehicleId.None, 0)])));
        Showcase.Add("toy-box", () => ScreenScript.Open(null, OpenToyBox));
        Showcase.Add("name", () => ScreenScript.Open("objects/screens/name", AskForName));
        Showcase.Add("modes", () => ScreenScript.Open("objects/screens/modes", ShowModes));
        Showcase.Add("settings", () => ScreenScript.Open("objects/screens/settings", ShowSettings));
        Showcase.Add("collection", () => ScreenScript.Open("objects/screens/collection", ShowCollection, HighlightCard));
        Showcase.Add("upgrade", () => ScreenScript.Open(
            "objects/screens/upgrade",
            script => ShowUpgrade(script, new UpgradeOffer(1, 5, 5, 5, 100), coins: 987654),
            script => ShowUpgrade(script, new UpgradeOffer(3, 5, 12, 40, 600), coins: 987654),
            script => ShowUpgrade(script, new UpgradeOffer(4, 5, 40, 40, 1500), coins: 1051),
            script => ShowUpgrade(script, new UpgradeOffer(5, 5, 0, 0, 0), coins: 51),
            ShowInformation));
        Showcase.Add("result", ShowResult);
        Showcase.Add("result-late", ShowLateResult);
        WaitingScenes.Register();
    }

    private static ScreenScript Hide(ScreenScript script)
    {
        var lobby = script.Find<LobbyView>();
        lobby.inOutTimeline.Time = lobby.inOutTimeline.Duration;
        lobby.Set3DVisible(false);
        script.Find<MetaTopHudView>().HideDevsLobby();
        return script;
    }

    private static void ShowLobby(ScreenScript script, string name, int bag, int parts, int boxes, (VehicleId Id, int Level)[] slots)
    {
        FillLobby(script, name, bag, parts, boxes, slots);
        script.Find<LobbyView>().PlayInAnimation(null);
    }

    private static void FillLobby(ScreenScript script, string name, int bag, int parts, int boxes, (VehicleId Id, int Level)[] slots)
    {
        var (view, top) = (script.Find<LobbyView>(), script.Find<MetaTopHudView>());
        for (var slot = 0; slot < slots.Length; slot++)
        {
            if (script.Find<VehicleManager>().GetVehicle(slots[slot].Id) is { } vehicle)
            {
                view.AddVehicle(slot, vehicle.vehicleName, slots[slot].Level, slots[slot].Level == 5, script.Find<VehicleMetaViewProvider>().GetVehicle(vehicle.VehicleId), _ => { });
            }
            else
            {
                view.AddVehiclePlusButton(slot, _ => { });
            }
        }

        var pilots = script.Find<PilotMetaViewProvider>();
        view.AddPilot(pilots.GetPilot(pilots.GetPilotsIdList()[0]));
        view.SetPlayButtonEnable(slots.Any(slot => slot.Id != VehicleId.None));
        top.SetPlayerName(name);
        top.SetCoins(1250);
        view.SetGameMode(GamemodeIdentifier.VorazAreVude, "Coin Haul");
        view.SetCogbitsBagInfo(bag, AccountRules.CogbitsInFullBag, 3725);
        view.cogbitsBagView.SetTimerVisible(bag < AccountRules.CogbitsInFullBag);
        view.SetToyBoxInfo(parts, 100, boxes);
    }

    internal static void ShowUsualLobby(ScreenScript script) => ShowLobby(script, "Pip", 100, 100, 2, Three);

    private static void OpenToyBox(ScreenScript script)
    {
        ShowUsualLobby(script);
        var view = script.Find<LobbyView>();
        view.SetToyBoxContents([new ToyBoxItem(VehicleId.Racer, VehicleRarity.Epic, 10), new ToyBoxItem(VehicleId.None, VehicleRarity.Legendary, 50)]);
        view.PlayOpenToyBox(_ => { });
    }

    private static void AskForName(ScreenScript script)
    {
        var view = Hide(script).Screen.Get<IdCardView>()!;
        view.NameChangedEvent = name => view.SetOkButtonVisible(name.Length > 0);
        view.SuggestName(LongName);
    }

    private static void ShowModes(ScreenScript script)
    {
        Hide(script);
        script.Find<AcrossScreensBackgroundTimelines>().PlayFromLobbyToGameModesBackgroundAnimation();
        var view = script.Screen.Get<GameModeSelectionView>()!;
        view.SetSelected(GamemodeIdentifier.VorazAreVude);
        view.PlayInAnimation(null);
    }

    private static void ShowSettings(ScreenScript script)
    {
        FillLobby(script, "Pip", 100, 100, 2, Three);
        var lobby = script.Find<LobbyView>();
        lobby.inOutTimeline.Time = lobby.inOutTimeline.Duration;
        var view = script.Screen.Get<SettingsView>()!;
        view.InitialiseUserId("100000000");
        view.SetToggles(music: true, sound: false);
        view.PlayInAnimation(script.Find<CurrentAnimationsPlaying>(), null);
    }

    private static void ShowCollection(ScreenScript script)
    {
        Hide(script);
        script.Find<AcrossScreensBackgroundTimelines>().PlayFromLobbyToCollectionBackgroundAnimation();
        script.Find<MetaTopHudView>().SetVehiclesAmount(Everything.Length, VehicleCollectionIdleState.VehiclesAmount);
        var view = script.Screen.Get<VehicleCollectionView>()!;
        view.Clear();
        foreach (var id in Everything)
        {
            var vehicle = script.Find<VehicleManager>().GetVehicle(id)!;
            var record = new ClankersVehicleDto { Id = vehicle.vehicleItemType, L = id == VehicleId.Racer ? 5 : (int)id % 2 + 1, Up = (int)id * 2 };
            if (record.L == 5)
            {
                view.AddVehicleToCollectionMaxLevel(vehicle, record, false);
            }
            else
            {
                view.AddVehicleToCollection(vehicle, record, 5, id is VehicleId.Jeep or VehicleId.Hauler);
            }

            view.AddHighlightCards(vehicle);
        }

        for (var i = Everything.Length; i < 9; i++)
        {
            view.AddLockedVehicleToCollection();
        }

        CollectionStats.Show(view, script.Find<VehicleManager>(), VehicleId.Jeep);
        var tabs = script.Screen.GetInChildren<CollectionBottomBarView>()!;
        tabs.SetCurrentState(CollectionViewState.Vehicles);
        foreach (var tab in Enum.GetValues<CollectionViewState>().Where(tab => tab != CollectionViewState.Vehicles))
        {
            tabs.LockButton(tab);
        }

        view.SetEnableCanvasBackgroundButton(false);
        view.PlayInAnimation(script.Find<CurrentAnimationsPlaying>(), null);
    }

    private static void HighlightCard(ScreenScript script)
    {
        var view = script.Screen.Get<VehicleCollectionView>()!;
        view.SetUpgradeButtonText(VehicleId.Tank, true);
        view.HighlightCard(script.Find<CurrentAnimationsPlaying>(), null, VehicleId.Tank);
    }

    private static void ShowUpgrade(ScreenScript script, UpgradeOffer offer, int coins)
    {
        Hide(script);
        var vehicle = script.Find<VehicleManager>().GetVehicle(VehicleId.Jeep)!;
        script.Find<CollectionSelection>().vehicleIdSelectedInCollection = vehicle.VehicleId;
        var background = script.Find<AcrossScreensBackgroundTimelines>();
        background.lobbyToCollectionBackground.Time = TimelinesHelper.GetTimeFromTimelineMarker(background.lobbyToCollectionBackground, 0);
        background.PlayFromCollectionToVehicleUpgradeBackgroundAnimation();
        script.Find<MetaTopHudView>().SetCoins(coins);
        var view = script.Screen.Get<VehicleUpgradeView>()!;
        UpgradeScreen.Show(view, vehicle, offer, coins);
        view.vehicleMetaView.AddVehicle(script.Find<VehicleMetaViewProvider>().GetVehicle(vehicle.VehicleId));
        script.Screen.GetInChildren<VehicleUpgradeInfoView>()!.SetVisibleCanvas(false);
        view.PlayInAnimation(script.Find<CurrentAnimationsPlaying>(), null);
    }

    private static void ShowInformation(ScreenScript script)
    {
        var view = script.Screen.GetInChildren<VehicleUpgradeInfoView>()!;
        view.SetVehicleData(script.Find<VehicleManager>().GetVehicle(VehicleId.Jeep)!);
        view.SetVisibleCanvas(true);
        view.PlayInAnimation(script.Find<CurrentAnimationsPlaying>(), null);
    }

    private static void ShowLateResult()
    {
        new SceneObject("Program").Add<ShownContext>();
        var view = Runtime.Current.Content.Instantiate("objects/screens/result").Now().Get<ResultsScreenView>()!;
        var (vehicles, pilots) = (view.Get<VehicleMetaViewProvider>()!, view.Get<PilotMetaViewProvider>()!);
        view.AddVehicle(vehicles.GetVehicle(VehicleId.Tank));
        view.AddPilot(pilots.GetPilot(pilots.GetPilotsIdList()[0]), GamemodeResult.None);
        view.HideMatchResults(isLate: true);
        view.SetVisible(true);
        view.PlayInAnimation(new CurrentAnimationsPlaying(), null);
    }

    private static void ShowResult()
    {
        new SceneObject("Program").Add<ShownContext>();
        var view = Runtime.Current.Content.Instantiate("objects/screens/result").Now().Get<ResultsScreenView>()!;
        var playing = new CurrentAnimationsPlaying();
        var result = GamemodeResult.None;
        Actors.Repeat(4, () =>
        {
            result = result switch { GamemodeResult.None => GamemodeResult.Win, GamemodeResult.Win => GamemodeResult.Lose, _ => GamemodeResult.Draw };
            var isWon = result != GamemodeResult.Lose;
            var vehicles = view.Get<VehicleMetaViewProvider>()!;
            var pilots = view.Get<PilotMetaViewProvider>()!;
            view.SetVisible(true);
            view.AddVehicle(vehicles.GetVehicle(VehicleId.Jeep));
            view.AddPilot(pilots.GetPilot(pilots.GetPilotsIdList()[0]), result);
            view.SetWinLoseDrawText(result);
            view.SetWinningTeamData(isWon ? Own(128) : Other(14));
            view.SetLoosingTeamData(isWon ? Other(9) : Own(9));
            view.PlayInAnimation(playing, null);
        });

        static TeamNotes Own(int coins) => new(
            true,
            coins,
            [new("Pip", VehicleId.Jeep, 5, coins - 8, true), new(LongName, VehicleId.Hauler, 3, 5, false), new("Bolt", VehicleId.Scout, 1, 3, false)]);

        static TeamNotes Other(int coins) => new(
            false,
            coins,
            [new("Ziggy", VehicleId.Tank, 4, 4, false), new("Nut_and_Bolt", VehicleId.Racer, 2, 3, false), new("WheelyGoodDriverFromSouthHill31", VehicleId.Jeep, 0, 2, false)]);
    }
}
