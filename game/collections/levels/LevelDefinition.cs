using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

/// <summary>A level: its entities, what is seen of it, and the game modes that it has something for.</summary>
public sealed class LevelDefinition : DataAsset
{
    /// <summary>What the level is called among all peers.</summary>
    public string levelName = "";

    public CKSerializedScenePair serializedScene = new();
    public List<CKSerializedPrefabPair> serializedItems = [];

    /// <summary>More entities, such as those that only some versions of the level have.</summary>
    public List<HcAddressableReference<HcSerializedSubScene>> itemsPlacementSubScene = [];

    /// <summary>The scene with what bots need to find their way; without it no bots play here.</summary>
    public HcAddressableReference<Scene> aiFactoryAddress;

    /// <summary>The first is what is played here when nobody says otherwise.</summary>
    public List<GamemodeStates> gamemodeStates = [];

    public int numberOfEditorPlayers = 1;

    public bool CanRunWithAI() => aiFactoryAddress.IsValid;
}

/// <summary>The two halves of a level.</summary>
public sealed class CKSerializedScenePair
{
    public HcAddressableReference<Scene> sceneReference;
    public HcAddressableReference<HcSerializedSubScene> serializedSubScene;
}

/// <summary>The two halves of a thing that a level brings along.</summary>
public sealed class CKSerializedPrefabPair
{
    public HcAddressableReference<HcSerializedSessionStateFactory> prefabStateFactory;
    public HcAddressableReference<HcSerializedPrefab> serializedPrefab;
}

/// <summary>What a level adds when a certain game mode is played in it.</summary>
public sealed class GamemodeStates
{
    public GamemodeIdentifier mode;
    public HcAddressableSimulationPresentationScenePair[] scenes = [];

    /// <summary>The shots that open and close a match here; may be none.</summary>
    public HcAddressableReference<SceneObject> cinematicsPrefab;
}
