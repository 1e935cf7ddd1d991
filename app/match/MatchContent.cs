using System.Collections.Immutable;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>What there is to play with, by the names of the content files.</summary>
public sealed class MatchContent : IVehicleIndexProvider
{
    /// <summary>Peers know a level by its place.</summary>
    public static ImmutableArray<string> Levels { get; } = ["course", "playground", "coin-haul"];

    /// <summary>The place of a vehicle is the number of its type.</summary>
    public static IReadOnlyList<string> Vehicles { get; } = ["allrounder", "scout", "racer", "hauler", "dozer"];

    public int GetVehicleIndex(string vehicleType, int vehicleLevel)
    {
        for (var index = 0; index < Vehicles.Count; index++)
        {
            if (vehicleLevel == 0 && Vehicles[index] == vehicleType)
            {
                return index;
            }
        }

        return -1;
    }

    /// <summary>What is played in a level.</summary>
    public GamemodeConfiguration GetGamemodeConfiguration(string level)
    {
        var gamemode = level == "coin-haul" ? "coin-haul" : "free-roam";
        return Runtime.Current.Content.Load<GamemodeConfiguration>($"data/gamemodes/{gamemode}").Now();
    }

    public IHcSessionState CreateLevelSimulationState(string level) => new LevelSimulationState(
        new HcLoadAddressableSessionStateState("data/match/rules", blockSimulationUntilLoaded: true),
        new HcSubSceneState(new HcAddressableLoadRequest($"levels/{level}", blockSimulationUntilLoaded: true)));

    public LevelPresentationState CreateLevelPresentationState(string level) => new(
        default,
        new HcLoadAddressableSessionStateState("data/match/props", blockSimulationUntilLoaded: true),
        new HcSceneState(new HcAddressableLoadRequest($"scenes/levels/{level}", blockSimulationUntilLoaded: true), setActiveOnLoad: true));

    public IReadOnlyList<VehicleSimulationState> CreateAllVehicleSimulationStates() =>
        [.. Vehicles.Select((name, index) => new VehicleSimulationState(index, new($"templates/vehicles/{name}"), []))];

    public IReadOnlyList<VehiclePresentationState> CreateAllVehiclePresentationStates() =>
        [.. Vehicles.Select(name => new VehiclePresentationState(new($"objects/vehicles/{name}"), []))];
}
