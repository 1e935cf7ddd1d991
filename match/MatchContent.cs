using System.Collections.Immutable;
using Zell.Clankers.Bots;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>What there is to play with: a file among the content is all that it takes, and its name is the name in the game.</summary>
public sealed class MatchContent : IVehicleIndexProvider
{
    /// <summary>Somebody to drive who isn't a person.</summary>
    public static readonly HcAddressableReference<SceneObject> BotPrefab = new("objects/bots/driver");

    private const string FreeRoam = "free-roam";

    /// <summary>Peers know a level by its place.</summary>
    public static ImmutableArray<string> Levels => NamesIn("levels");

    /// <summary>The place of a vehicle is the number of its type.</summary>
    public static IReadOnlyList<string> Vehicles => NamesIn("templates/vehicles");

    /// <exception cref="ContentException">What the player wants isn't there.</exception>
    public static void Require(MatchSelection selection)
    {
        Require("level", selection.Level, Levels);
        Require("vehicle", selection.Vehicle, Vehicles);
    }

    public int GetVehicleIndex(string vehicleType, int vehicleLevel)
    {
        return vehicleLevel == 0 ? NamesIn("templates/vehicles").IndexOf(vehicleType) : -1;
    }

    /// <summary>What is played in a level: the game mode of the same name or, without one, whatever the players like.</summary>
    public GamemodeConfiguration GetGamemodeConfiguration(string level)
    {
        var gamemode = NamesIn("data/gamemodes").Contains(level) ? level : FreeRoam;
        return Runtime.Current.Content.Load<GamemodeConfiguration>($"data/gamemodes/{gamemode}").Now();
    }

    public IHcSessionState CreateLevelSimulationState(string level) => new LevelSimulationState(
        new HcLoadAddressableSessionStateState("data/match/rules", blockSimulationUntilLoaded: true),
        new HcSubSceneState(new HcAddressableLoadRequest($"levels/{level}", blockSimulationUntilLoaded: true)));

    /// <summary>What the bots of a level need.</summary>
    public static AISessionState CreateAIState(string level) =>
        new(new HcAddressableLoadRequest($"scenes/bots/{level}", blockSimulationUntilLoaded: true));

    public IReadOnlyList<VehicleSimulationState> CreateAllVehicleSimulationStates() =>
        [.. Vehicles.Select((name, index) => new VehicleSimulationState(index, new($"templates/vehicles/{name}"), []))];

    private static void Require(string kind, string name, IReadOnlyList<string> known)
    {
        if (!known.Contains(name))
        {
            throw new ContentException($"There is no {kind} '{name}'. There are {string.Join(", ", known)}.");
        }
    }

    /// <summary>In the order of the alphabet, which is the same for all peers.</summary>
    private static ImmutableArray<string> NamesIn(string folder) =>
    [
        .. Runtime.Current.Content.LocateAll(folder, typeof(object))
            .Select(location => location.Entry.Key[(folder.Length + 1)..])
            .Where(name => !name.Contains('/'))
            .Order(StringComparer.Ordinal),
    ];
}
