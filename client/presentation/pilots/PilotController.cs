using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A pilot, who sits on a vehicle, steers it and takes to heart what happens to it.</summary>
public sealed class PilotController : Behaviour, ICollectableStackAnchorProvider
{
    private const float MinAirTimeToHardLand = 2.3f;
    private const float MinAirTimeToMediumLand = 1.4f;

    private static readonly int SteeringId = Animator.ParameterId("steering");
    private static readonly int ThrottleId = Animator.ParameterId("throttle");
    private static readonly int GForceVId = Animator.ParameterId("gforceV");
    private static readonly int GForceHId = Animator.ParameterId("gforceH");
    private static readonly int CollectableId = Animator.ParameterId("collectable");
    private static readonly int OnScoreId = Animator.ParameterId("OnScore");
    private static readonly int OnCollisionId = Animator.ParameterId("OnCollision");
    private static readonly int OnGadgetHitId = Animator.ParameterId("OnGadgetHit");
    private static readonly int OnGadgetExecutedId = Animator.ParameterId("OnGadgetExecuted");
    private static readonly int OnLandSoftId = Animator.ParameterId("OnLandSoft");
    private static readonly int OnLandMediumId = Animator.ParameterId("OnLandMedium");
    private static readonly int OnLandHardId = Animator.ParameterId("OnLandHard");

    public Animator? pilotAnimator;

    public LevelOfDetailGroup? lodGroup;

    /// <summary>What is hidden with the pilot; nothing: all of it.</summary>
    public MeshRenderer[] lodRenderers = [];

    /// <summary>The pilot's size, by which the cameras are chosen.</summary>
    public CameraSettingsId cameraSettingsId;

    /// <summary>The point of the pilot that is put on the seat; without one, the pilot's own.</summary>
    public Transform? anchor;

    /// <summary>Where the pilot carries coins; without one, on the seat.</summary>
    public Transform? collectablesStackAnchor;

    private PilotSway? sway;
    private bool hasCollectable;
    private CollectableContainer? collectableContainer;

    /// <summary>The first coin is on board, or the last one gone.</summary>
    public event Action<bool>? OnCollectable;

    public Transform StackAnchor => collectablesStackAnchor ?? Transform;

    /// <summary>Where the pilot is put, seen from the seat.</summary>
    public Vector3 AnchorOffset => anchor is null ? Vector3.Zero : Vector3.Transform(Transform.Position, anchor.WorldToLocal);

    /// <summary>How the pilot is turned, seen from the seat.</summary>
    public Quaternion AnchorRotation => anchor is null
        ? Quaternion.Identity
        : Quaternion.LookRotation(Vector3.TransformNormal(Transform.Forward, anchor.WorldToLocal));

    /// <summary>Puts the pilot on the seat that it hangs below.</summary>
    public void Sit()
    {
        (Transform.LocalPosition, Transform.LocalRotation) = (AnchorOffset, AnchorRotation);
        sway?.Sit();
    }

    public void ConfigureCamera(VehicleCameraSystem? cameraSystem) =>
        cameraSystem?.SetCurrentCameraSettings(cameraSettingsId, CameraContext.Grounded);

    /// <summary>Puts the hands on these parts of the vehicle.</summary>
    public void SetIkTargets(Transform? vehicleRightHandIkTarget, Transform? vehicleLeftHandIkTarget) =>
        Owner.GetInChildren<PilotIKController>()?.AttachHandsToVehicleIkTargets(vehicleRightHandIkTarget, vehicleLeftHandIkTarget);

    /// <summary>Lets the pilot be glad of each coin that was carried here and has been delivered.</summary>
    public void ConfigureCollectableContainer(CollectableContainer? container)
    {
        collectableContainer = container;
        collectableContainer?.OnScore = OnScore;
    }

    public void SetVisible(bool visible)
    {
        lodGroup?.Enabled = visible;
        foreach (var renderer in lodRenderers.Length > 0 ? lodRenderers : (IEnumerable<MeshRenderer>)Owner.GetAllInChildren<MeshRenderer>())
        {
            renderer.Enabled = visible;
        }
    }

    public void SetVehicleControl(in VehicleControl vehicleControl)
    {
        sway?.Steering = vehicleControl.Steering;
        SetFloat(SteeringId, vehicleControl.Steering);
        SetFloat(ThrottleId, vehicleControl.Throttle);
    }

    public void SetGForce(Vector2 gForce)
    {
        sway?.GForce = gForce;
        SetFloat(GForceVId, gForce.Y);
        SetFloat(GForceHId, gForce.X);
    }

    public void SetCollectable(bool value)
    {
        if (value != hasCollectable && pilotAnimator is { IsInitialised: true })
        {
            hasCollectable = value;
            sway?.Balances = value;
            pilotAnimator.SetBool(CollectableId, value);
            OnCollectable?.Invoke(value);
        }
    }

    public void OnLand(float airTime)
    {
        sway?.Bounce(airTime >= MinAirTimeToHardLand ? -3 : airTime >= MinAirTimeToMediumLand ? -2 : -1);
        SetTrigger(airTime >= MinAirTimeToHardLand ? OnLandHardId : airTime >= MinAirTimeToMediumLand ? OnLandMediumId : OnLandSoftId);
    }

    public void OnCollision()
    {
        sway?.Nod(300);
        SetTrigger(OnCollisionId);
    }

    public void OnGadgetHit(int currentStunnedStateId)
    {
        sway?.Nod(-400);
        SetTrigger(OnGadgetHitId);
    }

    public void OnGadgetExecuted()
    {
        sway?.Nod(-120);
        SetTrigger(OnGadgetExecutedId);
    }

    public void OnScore()
    {
        sway?.Bounce(1.5f);
        SetTrigger(OnScoreId);
    }

    protected override void OnAwake() => sway = Get<PilotSway>();

    protected override void OnDestroy()
    {
        if (collectableContainer?.OnScore?.Target == this)
        {
            collectableContainer.OnScore = null;
        }
    }

    private void SetFloat(int id, float value)
    {
        if (pilotAnimator is { IsInitialised: true })
        {
            pilotAnimator.SetFloat(id, value);
        }
    }

    private void SetTrigger(int id)
    {
        if (pilotAnimator is { IsInitialised: true })
        {
            pilotAnimator.SetTrigger(id);
        }
    }
}
