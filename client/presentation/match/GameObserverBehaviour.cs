/*
 * Keeps the cameras on the vehicle of one watched player. Init has to come first, as it supplies
 * the session and the query; WatchPlayer then sets whose vehicle is wanted. From there OnUpdate
 * searches the vehicles by player id in each frame and anchors the cameras when the scene object
 * found differs from the last one.
 */
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Finds the vehicle of the watched player in every frame, and points the cameras at it when it is another one.</summary>
public sealed class GameObserverBehaviour : HcEntitySceneObjectProviderBehaviour
{
    /// <summary>For vehicles without cameras of their own.</summary>
    public VirtualCamera? virtualCamera;

    public CameraBrain? cameraBrain;

    public DeathCameraSequenceBehaviour? deathCameraSequenceBehaviour;

    private IHcSession? session;
    private HcEntitySceneObject target;
    /// <summary>
    /// Outlasts frames without a vehicle, so finding the same one again does not anchor the cameras
    /// anew.
    /// </summary>
    private SceneObject? lastAnchored;
    private Query vehicleQuery = null!;

    /// <summary>The camera that takes the picture.</summary>
    public Camera? OutputCamera => cameraBrain?.OutputCamera;

    public IHcObserver? Observer { get; private set; }

    public IHcPlayer? TargetPlayer { get; private set; }

    public int TargetPlayerId { get; private set; }

    public override IHcSession? HalcyonSession => session;

    public override HcEntitySceneObject TargetEntity => target;

    public void Init(IHcSession halcyonSession, IHcObserver observer)
    {
        session = halcyonSession;
        Observer = observer;
        if (cameraBrain is not null)
        {
            cameraBrain.Walls = new CameraWalls(session);
            // Set for the whole render world, not for this camera alone.
            RenderWorld.Current.IsHidden = cameraBrain.Walls.Hides;
        }

        deathCameraSequenceBehaviour?.Init(session, observer);
        vehicleQuery = session.EntityManager.Query<VehicleEntity, HcOwnedByPlayer, HcEntitySceneObjectComponent>();
    }

    public void WatchPlayer(IHcPlayer? player)
    {
        TargetPlayer = player;
        // Asks the session for the id, so a player can be given only after Init. With null the
        // last id stays, and OnUpdate stops searching.
        TargetPlayerId = player is null ? TargetPlayerId : session!.GetPlayerId(player);
    }

    protected override void OnUpdate()
    {
        if (TargetPlayer is null || session is not { IsInitialised: true })
        {
            return;
        }

        // Becomes the default when the player has no vehicle; the cameras then keep their last
        // anchor.
        target = FindVehicle();
        if (target.sceneObject is { } vehicle && vehicle != lastAnchored)
        {
            lastAnchored = vehicle;
            AnchorCameras(vehicle);
        }
    }

    private HcEntitySceneObject FindVehicle()
    {
        HcEntitySceneObject found = default;
        foreach (var vehicle in vehicleQuery)
        {
            // Runs through all vehicles without stopping, so the last match wins if a player owns
            // several.
            if (vehicle.Read<HcOwnedByPlayer>().playerId == TargetPlayerId)
            {
                found = new HcEntitySceneObject(vehicle.Entity, vehicle.Read<HcEntitySceneObjectComponent>().sceneObject);
            }
        }

        return found;
    }

    private void AnchorCameras(SceneObject vehicle)
    {
        if (virtualCamera is not null)
        {
            virtualCamera.Follow = virtualCamera.LookAt = vehicle.Transform;
        }

        // A vehicle with a camera system of its own takes over the brain; one without leaves it to
        // the virtual camera above.
        vehicle.GetInChildren<VehicleCameraSystem>()?.SetMeAsCurrentCameraSystem(cameraBrain);
    }
}
