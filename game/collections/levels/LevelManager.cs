using Zell.Clankers.Bots;
using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

/// <summary>Knows the levels, and which of them is played next.</summary>
/// <exception cref="ArgumentOutOfRangeException">There is no level at all.</exception>
public sealed class LevelManager(LevelManagerSettings settings) : IContentListProvider, IDisposable
{
    /// <summary>The name of the level that the next match is played in.</summary>
    public string LevelToPlay { get; set; } = settings.LevelsList[0].levelName;

    public bool RunWithAI { get; set; }

    public int NumOfSingleplayerBots { get; set; }

    public IReadOnlyList<string> GetContentNamesList() => GetLevelNameList();

    public IReadOnlyList<string> GetLevelNameList() => [.. settings.LevelsList.Select(level => level.levelName)];

    public LevelDefinition? GetLevelDefinition(string levelName) => GetLevelDefinition(levelName, out _);

    /// <param name="levelName">The level's name.</param>
    /// <param name="levelIndex">Its place; -1 if there is no such level.</param>
    public LevelDefinition? GetLevelDefinition(string levelName, out int levelIndex) =>
        GetLevelDefinition(levelIndex = GetLevelIndex(levelName, -1));

    public LevelDefinition? GetLevelDefinition(int levelIndex) => settings.LevelsList.ElementAtOrDefault(levelIndex);

    public int GetLevelIndex(string levelName, int defaultIndex) =>
        settings.LevelsList.FindIndex(level => level.levelName == levelName) is >= 0 and var index ? index : defaultIndex;

    public LevelCommonDefinition GetLevelCommonDefinition() => settings.levelCommonDefinition;

    /// <summary>What lets bots play in a level. The session gets it before them.</summary>
    public AISessionState GetAIStateFromLevel(string levelName) =>
        new(new HcAddressableLoadRequest(GetLevelDefinition(levelName)!.aiFactoryAddress, 0, true));

    public void AddLevelDefinition(LevelDefinition levelDefinition) => settings.LevelsList.Add(levelDefinition);

    public LevelSimulationState AddLevelSimulationStateToSession(
        IHcSession session, string levelName, GamemodeIdentifier gamemodeIdentifier) =>
        AddLevelSimulationStateToSession(session, GetLevelIndex(levelName, -1), gamemodeIdentifier);

    /// <summary>Brings the rules and entities of a level, and what the game mode has there.</summary>
    public LevelSimulationState AddLevelSimulationStateToSession(
        IHcSession session, int levelIndex, GamemodeIdentifier gamemodeIdentifier)
    {
        var level = settings.LevelsList[levelIndex];
        List<IHcSessionState> states =
            [new HcAddressableSessionStateGroup(settings.levelCommonDefinition.commonSimulationSessionStates, 0, true)];
        foreach (var scene in level.itemsPlacementSubScene.Prepend(level.serializedScene.serializedSubScene).Where(scene => scene.IsValid))
        {
            states.Add(new HcSubSceneState(new HcAddressableLoadRequest(scene, 0, true)));
        }

        foreach (var item in level.serializedItems)
        {
            states.Add(new HcSerializedPrefabState(new HcAddressableLoadRequest(item.serializedPrefab, 0, true)));
        }

        foreach (var gamemode in level.gamemodeStates.Where(gamemode => gamemode.mode == gamemodeIdentifier))
        {
            HcAddressableReferencePairUtility.CreateSimulationStates(gamemode.scenes, states);
        }

        var state = new LevelSimulationState([.. states]);
        session.AddSessionState(state);
        return state;
    }

    public void Dispose()
    {
    }
}
