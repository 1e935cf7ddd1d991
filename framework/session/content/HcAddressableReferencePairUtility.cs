using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Makes states of one side of pairs. They hold the simulation back until they are loaded; empty references make none.</summary>
public static class HcAddressableReferencePairUtility
{
    public static void CollectSimulationReferences(
        IEnumerable<HcAddressableSimulationPresentationStateFactoryPair> pairs,
        List<HcAddressableReference<HcSerializedSessionStateFactory>> addToList) =>
        addToList.AddRange(pairs.Select(pair => pair.simulation).Where(reference => reference.IsValid));

    public static void CollectPresentationReferences(
        IEnumerable<HcAddressableSimulationPresentationStateFactoryPair> pairs,
        List<HcAddressableReference<HcSerializedSessionStateFactory>> addToList) =>
        addToList.AddRange(pairs.Select(pair => pair.presentation).Where(reference => reference.IsValid));

    public static void CreateSimulationStates(
        IEnumerable<HcAddressableSimulationPresentationStateFactoryPair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.simulation), addToList, LoadState);

    public static void CreateSimulationStates(
        IEnumerable<HcAddressableSimulationPresentationPrefabPair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.simulationPrefab), addToList, reference => new HcSerializedPrefabState(Blocking(reference)));

    public static void CreateSimulationStates(
        IEnumerable<HcAddressableSimulationPresentationScenePair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.simulationSubScene), addToList, reference => new HcSubSceneState(Blocking(reference)));

    public static void CreatePresentationStates(
        IEnumerable<HcAddressableSimulationPresentationStateFactoryPair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.presentation), addToList, LoadState);

    public static void CreatePresentationStates(
        IEnumerable<HcAddressableSimulationPresentationPrefabPair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.presentationPrefabFactory), addToList, LoadState);

    public static void CreatePresentationStates(
        IEnumerable<HcAddressableSimulationPresentationScenePair> pairs, List<IHcSessionState> addToList) =>
        Create(pairs.Select(pair => pair.presentationSceneFactory), addToList, LoadState);

    private static void Create<T>(
        IEnumerable<HcAddressableReference<T>> references, List<IHcSessionState> addToList, Func<ContentAddress, IHcSessionState> create)
        where T : class => addToList.AddRange(references.Where(reference => reference.IsValid).Select(reference => create(reference)));

    private static HcLoadAddressableSessionStateState LoadState(ContentAddress factory) => new(factory, blockSimulationUntilLoaded: true);

    private static HcAddressableLoadRequest Blocking(ContentAddress address) => new(address, blockSimulationUntilLoaded: true);
}
