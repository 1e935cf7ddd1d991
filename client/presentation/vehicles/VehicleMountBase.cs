using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Seats the pilot of a vehicle, and lets pilot and steering wheel do what the driver does.</summary>
public abstract class VehicleMountBase : CollectableStackAnchorProviderBehaviour
{
    /// <summary>Where the pilot sits.</summary>
    public Transform? sitPivot;

    public VehicleCameraSystem? cameraSystem;

    public VehicleMotionAnimations? motionAnimations;

    /// <summary>Where the pilot's right hand holds on.</summary>
    public Transform? rightHandIkTarget;

    /// <summary>Where the pilot's left hand holds on.</summary>
    public Transform? leftHandIkTarget;

    /// <summary>Where coins are stacked that have no room above the pilot, such as on a roof.</summary>
    public Transform? stackAnchor;

    public bool isPilotVisible = true;

    private readonly VehicleControlDelayer playerInputDelayer = new(default, default, 0.1f);
    private PilotController? pilot;
    private CollectableContainer? collectableContainer;
    private bool isVehicleVisible = true;

    /// <summary>Where nothing else is said, the pilot carries the coins; without one, the seat does.</summary>
    public override Transform StackAnchor => stackAnchor ?? pilot?.StackAnchor ?? Transform;

    /// <summary>The force that the pilot feels.</summary>
    public Vector2 GetGForce => motionAnimations?.GForceValue ?? Vector2.Zero;

    /// <summary>The driver does something else from now on.</summary>
    public void OnExport(in VehicleControl vehicleControl) => playerInputDelayer.SetTarget(vehicleControl);

    /// <summary>Seats another pilot, a copy of the template.</summary>
    public void OnNewPilotPrefabRequested(SceneObject newPilotPrefab)
    {
        // The hands take hold as long as nothing is turned.
        SetVehicleControl(default);
        LoadPilot(newPilotPrefab);
        Get<VehicleModel>()?.Dress(pilot!.Owner);
    }

    /// <summary>Hides the pilot with the vehicle, also one who comes later.</summary>
    public void SetPilotVisibility(bool visible)
    {
        isVehicleVisible = visible;
        pilot?.SetVisible(visible);
    }

    public void OnLand(float airTime) => pilot?.OnLand(airTime);

    public void OnGadgetHit(int currentStunnedStateId) => pilot?.OnGadgetHit(currentStunnedStateId);

    public void OnCollision() => pilot?.OnCollision();

    public void OnGadgetExecuted() => pilot?.OnGadgetExecuted();

    protected override void OnAwake()
    {
        ContextRoot.FindContainer(ContextId.GamePlay)?.Inject(this);
        collectableContainer = Get<CollectableContainer>();
    }

    protected override void OnUpdate()
    {
        playerInputDelayer.Update(Runtime.Current.Time.DeltaTime);
        var control = playerInputDelayer.Current;
        UpdatePilot(control);
        SetVehicleControl(control);
    }

    protected abstract void SetVehicleControl(in VehicleControl vehicleControl);

    private void LoadPilot(SceneObject template)
    {
        pilot.OrNull()?.Owner.Destroy();
        pilot = SceneObject.Instantiate(template, sitPivot?.Owner ?? Owner).GetRequired<PilotController>();
        pilot.Sit();
        pilot.ConfigureCamera(cameraSystem);
        pilot.SetIkTargets(rightHandIkTarget, leftHandIkTarget);
        pilot.ConfigureCollectableContainer(collectableContainer);
        pilot.SetVisible(isPilotVisible && isVehicleVisible);
    }

    private void UpdatePilot(in VehicleControl control)
    {
        pilot?.SetVehicleControl(control);
        pilot?.SetGForce(GetGForce);
        pilot?.SetCollectable(collectableContainer is { HasCollectables: true });
    }
}
