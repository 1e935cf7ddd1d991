using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

/// <summary>The game modes. Each is known by its place.</summary>
public sealed class GamemodeCollection : DataAsset
{
    public GamemodeConfiguration[] gamemodes = [];
}

/// <summary>Knows the game modes, and which of them is played next.</summary>
public sealed class GamemodeManager(GamemodeCollection collection) : IContentListProvider
{
    /// <summary>The place of the game mode of the next match.</summary>
    public int DesiredGamemodeId { get; set; }

    public GamemodeConfiguration? GetGamemodeConfiguration(int configIndex) => collection.gamemodes.ElementAtOrDefault(configIndex);

    /// <summary>The place of the game mode; -1 if there is none of that name.</summary>
    public int GetGamemodeIndex(string identifier) => Array.FindIndex(collection.gamemodes, gamemode => gamemode.identifer == identifier);

    /// <summary>The place of the first game mode of that kind; -1 if there is none.</summary>
    public int GetGamemodeIndex(GamemodeIdentifier mode) => Array.FindIndex(collection.gamemodes, gamemode => gamemode.ModeIdentifier == mode);

    /// <returns>Null if there is no game mode at that place.</returns>
    public GamemodeSimulationState? CreateAndAddSimulationStateToSession(int configIndex, IHcSession session) =>
        GetGamemodeConfiguration(configIndex)?.CreateAndAddSimulationStateToSession(session);

    public IReadOnlyList<string> GetContentNamesList() => [.. collection.gamemodes.Select(gamemode => gamemode.identifer)];
}
