using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets one type of vehicle be seen: its template, and the states that its effects need.</summary>
public sealed class VehiclePresentationState(
    HcAddressableReference<SceneObject> vehiclePrefabReference,
    IReadOnlyList<HcAddressableReference<HcSerializedSessionStateFactory>> vehicleDependencyReferences) : IHcSessionState
{
    private HcSessionStateGroup? loadedStates;

    /// <summary>May come again after <see cref="DestroyState"/>.</summary>
    public void InitState(IHcSession session)
    {
        loadedStates = new HcSessionStateGroup(
        [
            .. vehicleDependencyReferences.Select(reference => new HcLoadAddressableSessionStateState(reference, false)),
            new HcVisualPrefabState<VehicleSceneObjectExportSystem, VehicleEntity>(new HcAddressableLoadRequest(vehiclePrefabReference)),
        ]);
        loadedStates.InitState(session);
    }

    public void DestroyState(IHcSession session) => loadedStates!.DestroyState(session);
}
