namespace Zell.Halcyon.Session;

/// <summary>Two states that content adds together: the rules of a thing, and what is seen of it where there is a picture.</summary>
public sealed class HcAddressableSimulationPresentationStateFactoryPair
{
    public HcAddressableReference<HcSerializedSessionStateFactory> simulation;

    public HcAddressableReference<HcSerializedSessionStateFactory> presentation;
}

/// <summary>A template of entities, and the state that shows them.</summary>
public sealed class HcAddressableSimulationPresentationPrefabPair
{
    public HcAddressableReference<HcSerializedPrefab> simulationPrefab;

    public HcAddressableReference<HcSerializedSessionStateFactory> presentationPrefabFactory;
}

/// <summary>The entities of a level, and the state that shows it.</summary>
public sealed class HcAddressableSimulationPresentationScenePair
{
    public HcAddressableReference<HcSerializedSubScene> simulationSubScene;

    public HcAddressableReference<HcSerializedSessionStateFactory> presentationSceneFactory;
}
