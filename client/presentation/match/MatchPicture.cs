using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows a match on scene objects.</summary>
public sealed class MatchPicture : IMatchPicture
{
    private const int MaxLoadedVehicles = 18;

    private static readonly HcAddressableReference<SceneObject> PlayerPrefab = new("objects/match/player");
    private static readonly HcAddressableReference<SceneObject> ObserverPrefab = new("objects/match/observer");
    private static readonly HcAddressableReference<SceneObject> PilotPrefab = new("objects/pilots/driver");

    public void AddStates(IHcSession session, string level, GamemodeConfiguration gamemode)
    {
        session.CreateAndAddSessionState<HcSceneObjectPresentationState>();
        session.AddSessionState(new LevelPresentationState(
            default,
            new HcLoadAddressableSessionStateState("data/match/props", blockSimulationUntilLoaded: true),
            new HcSceneState(new HcAddressableLoadRequest($"scenes/levels/{level}", blockSimulationUntilLoaded: true), setActiveOnLoad: true)));
        gamemode.CreateAndAddPresentationStateToSession(session);
        var vehicles = new VehiclePresentationPrefabsLoaderState(
            [.. MatchContent.Vehicles.Select(name => new VehiclePresentationState(new($"objects/vehicles/{name}"), []))], MaxLoadedVehicles);
        session.AddSessionState(vehicles);
        for (var index = 0; index < MatchContent.Vehicles.Count; index++)
        {
            vehicles.LoadVehicle(index);
        }
    }

    public void AddLocalPlayer(HcPlayerArchetype archetype)
    {
        archetype.AddObserverStateFactory(() => new GameObserverState(ObserverPrefab, 0));
        archetype.AddObserverStateFactory(() => new GamemodeObserverState());
        archetype.AddPlayerStateFactory(() => new GamePlayerState(PlayerPrefab, 0));
    }

    public void AddPilot(HcPlayerArchetype archetype) => archetype.AddPlayerStateFactory(() => new PilotPlayerState(PilotPrefab, 1));

    public void SetReady(IHcPlayer player) => player.GetPlayerState<GamePlayerState>()?.SetReady();
}
