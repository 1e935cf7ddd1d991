using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows a match on scene objects.</summary>
/// <param name="notes">Where it is written down how the match goes.</param>
public sealed class MatchPicture(LevelManager levelManager, VehicleManager vehicleManager, PilotManager pilotManager, MatchNotes notes)
    : IMatchPicture
{
    private MatchNotesState? watching;

    private const int MaxLoadedVehicles = 18;

    public static MatchPicture Of(MatchSetup setup) => new(setup.Levels, setup.Vehicles, setup.Pilots, new MatchNotes());

    private LevelCommonDefinition Common => levelManager.GetLevelCommonDefinition();

    public void AddStates(IHcSession session, int levelIndex, GamemodeConfiguration? gamemode)
    {
        session.AddSessionState(new GamePlayContainerState());
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        levelManager.AddLevelPresentationStateToSession(session, levelIndex, gamemode?.ModeIdentifier ?? GamemodeIdentifier.None);
        gamemode?.CreateAndAddPresentationStateToSession(session);
        var vehicles = new VehiclePresentationPrefabsLoaderState(vehicleManager.CreateAllVehiclePresentationStates(), MaxLoadedVehicles);
        session.AddSessionState(vehicles);
        foreach (var index in vehicleManager.GetAllVehicleIdsForLevel(0).Concat(vehicleManager.Choices.Select(choice => choice.Type)))
        {
            vehicles.LoadVehicle(index);
        }

        watching = new MatchNotesState(notes, vehicleManager);
        session.AddSessionState(watching);
    }

    public void AddObserver(HcPlayerArchetype archetype)
    {
        archetype.AddObserverStateFactory(() => new GameObserverState(Common.observerPrefab, 0));
        archetype.AddObserverStateFactory(() => new GamemodeObserverState());
    }

    public void AddHuman(HcPlayerArchetype archetype) => archetype.AddPlayerStateFactory(() => new GamePlayerState(Common.playerPrefab, 0) { Choices = vehicleManager.Choices });

    public void AddPilot(HcPlayerArchetype archetype) => archetype.AddPlayerStateFactory(() => pilotManager.GetPilotPlayerState(pilotManager.SelectedPilot));

    public void SetReady(IHcPlayer player)
    {
        player.GetPlayerState<GamePlayerState>()?.SetReady();
        if (watching is not null)
        {
            watching.LocalPlayer = player;
        }
    }
}
