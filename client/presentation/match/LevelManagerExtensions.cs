using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

public static class LevelManagerExtensions
{
    /// <summary>What is loaded only where there is a picture.</summary>
    private const int Picture = 1;

    public static LevelPresentationState AddLevelPresentationStateToSession(
        this LevelManager levels, IHcSession session, string levelName, GamemodeIdentifier gamemodeIdentifier) =>
        levels.AddLevelPresentationStateToSession(session, levels.GetLevelIndex(levelName, -1), gamemodeIdentifier);

    /// <summary>Brings all that is seen of a level, and what the game mode shows there.</summary>
    public static LevelPresentationState AddLevelPresentationStateToSession(
        this LevelManager levels, IHcSession session, int levelIndex, GamemodeIdentifier gamemodeIdentifier)
    {
        var level = levels.GetLevelDefinition(levelIndex)
            ?? throw new ArgumentOutOfRangeException(nameof(levelIndex), levelIndex, "There is no such level.");
        var factories = levels.GetLevelCommonDefinition().commonPresentationSessionStates
            .Concat(level.serializedItems.Select(item => item.prefabStateFactory));
        List<IHcSessionState> states = [new HcAddressableSessionStateGroup([.. factories], Picture, true)];
        if (level.serializedScene.sceneReference.IsValid)
        {
            states.Add(new HcSceneState(new HcAddressableLoadRequest(level.serializedScene.sceneReference, Picture, true), true));
        }

        var gamemodes = level.gamemodeStates.Where(gamemode => gamemode.mode == gamemodeIdentifier).ToArray();
        foreach (var gamemode in gamemodes)
        {
            HcAddressableReferencePairUtility.CreatePresentationStates(gamemode.scenes, states);
        }

        var cinematics = gamemodes.Length > 0 ? gamemodes[0].cinematicsPrefab : default;
        var state = new LevelPresentationState(cinematics, [.. states]);
        session.AddSessionState(state);
        return state;
    }
}
