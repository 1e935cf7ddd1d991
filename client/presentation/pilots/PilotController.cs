using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A pilot, who sits on a vehicle, leans into its bends and is shaken by what it meets.</summary>
public sealed class PilotController : Behaviour, ICollectableStackAnchorProvider
{
    private const float MinAirTimeToHardLand = 2.3f;
    private const float MinAirTimeToMediumLand = 1.4f;

    /// <summary>Springs back so hard, a second and a second, for each metre or degree.</summary>
    private const float Stiffness = 160;

    private const float Dampening = 14;

    /// <summary>The pilot's size, by which the cameras are chosen.</summary>
    public CameraSettingsId cameraSettingsId;

    /// <summary>The point of the pilot that is put on the seat; without one, the pilot's own.</summary>
    public Transform? anchor;

    /// <summary>Where the pilot carries coins; without one, on the seat.</summary>
    public Transform? collectablesStackAnchor;

    /// <summary>In degrees, for steering to the limit and for a force of 1.</summary>
    public float leaning = 9;

    private Vector3 seat;
    private Quaternion upright = Quaternion.Identity;
    private Vector3 lean;
    private Vector3 leanSpeed;
    private float height;
    private float heightSpeed;
    private float steering;
    private Vector2 gForce;
    private CollectableContainer? container;

    public Transform StackAnchor => collectablesStackAnchor ?? Transform;

    /// <summary>Puts the pilot on the seat that it hangs below.</summary>
    public void Sit()
    {
        if (anchor is not null)
        {
            Transform.LocalPosition = Vector3.Transform(Transform.Position, anchor.WorldToLocal);
            Transform.LocalRotation = Quaternion.LookRotation(Vector3.TransformNormal(Transform.Forward, anchor.WorldToLocal));
        }

        (seat, upright) = (Transform.LocalPosition, Transform.LocalRotation);
    }

    public void ConfigureCamera(VehicleCameraSystem? cameraSystem) =>
        cameraSystem?.SetCurrentCameraSettings(cameraSettingsId, CameraContext.Grounded);

    /// <summary>Lets the pilot be glad of each coin that was carried here and has been delivered.</summary>
    public void ConfigureCollectableContainer(CollectableContainer? collectableContainer)
    {
        container = collectableContainer;
        container?.OnScore = OnScore;
    }

    public void SetVisible(bool visible)
    {
        foreach (var renderer in Owner.GetAllInChildren<MeshRenderer>())
        {
            renderer.Enabled = visible;
        }
    }

    public void SetVehicleControl(in VehicleControl vehicleControl) => steering = vehicleControl.Steering;

    public void SetGForce(Vector2 force) => gForce = force;

    public void OnLand(float airTime) => heightSpeed -= airTime >= MinAirTimeToHardLand ? 3 : airTime >= MinAirTimeToMediumLand ? 2 : 1;

    public void OnCollision() => leanSpeed.X += 300;

    public void OnGadgetHit(int currentStunnedStateId) => leanSpeed.X -= 400;

    public void OnGadgetExecuted() => leanSpeed.X -= 120;

    public void OnScore() => heightSpeed += 1.5f;

    protected override void OnDestroy()
    {
        if (container?.OnScore?.Target == this)
        {
            container.OnScore = null;
        }
    }

    protected override void OnUpdate()
    {
        // A long frame would set the spring off.
        var deltaTime = MathF.Min(Runtime.Current.Time.DeltaTime, 0.05f);
        var goal = new Vector3(gForce.Y, 0, -steering - gForce.X) * leaning;
        leanSpeed += (((goal - lean) * Stiffness) - (leanSpeed * Dampening)) * deltaTime;
        lean += leanSpeed * deltaTime;
        heightSpeed -= ((height * Stiffness) + (heightSpeed * Dampening)) * deltaTime;
        height += heightSpeed * deltaTime;
        Transform.LocalPosition = seat + new Vector3(0, height, 0);
        Transform.LocalRotation = upright * Quaternion.FromEuler(lean);
    }
}
