using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

/// <summary>The levels of the game. Peers know a level by its place in the list.</summary>
public sealed class LevelManagerSettings : DataAsset
{
    public LevelCommonDefinition levelCommonDefinition = new();
    public List<LevelDefinition> LevelsList = [];
}

/// <summary>What all levels have in common.</summary>
public sealed class LevelCommonDefinition
{
    public List<HcAddressableReference<HcSerializedSessionStateFactory>> commonSimulationSessionStates = [];
    public List<HcAddressableReference<HcSerializedSessionStateFactory>> commonPresentationSessionStates = [];
    public HcAddressableReference<SceneObject> playerPrefab;
    public HcAddressableReference<SceneObject> aiPlayerPrefab;
    public HcAddressableReference<SceneObject> observerPrefab;
}
