using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a vehicle that belongs to no match stand on the ground where it was put, with its driver in it.</summary>
public sealed class ParkedVehicle : Behaviour
{
    /// <summary>The template of the driver.</summary>
    public SceneObject? pilot;

    protected override void OnStart()
    {
        Transform.LocalPosition -= new Vector3(0, Get<VehicleModel>()!.Ground, 0);

        // There is nobody to aim at.
        Owner.GetInChildren<GadgetVisuals>()?.UpdateHasTarget(false);
        if (pilot is not null)
        {
            Get<VehicleMountBase>()?.OnNewPilotPrefabRequested(pilot);
        }
    }
}
