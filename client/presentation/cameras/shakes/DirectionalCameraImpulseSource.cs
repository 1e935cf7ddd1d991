using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Shakes the picture when it is told to, along the way of the blow.</summary>
public sealed class DirectionalCameraImpulseSource : Behaviour
{
    public ImpulseDefinition impulseDefinition = new();

    /// <summary>Only what happens to the vehicle that is watched.</summary>
    public bool onlyOfWatchedVehicle;

    private VehicleCameraSystem? cameras;

    public void GenerateImpulse() => GenerateImpulse(Transform.Forward);

    public void GenerateImpulse(float strength) => GenerateImpulse(Transform.Forward * strength);

    public void GenerateImpulse(Vector3 velocity)
    {
        if (!onlyOfWatchedVehicle || IsOfWatchedVehicle())
        {
            CreateEvent(Transform.Position, velocity);
        }
    }

    public void CreateEvent(Vector3 position, Vector3 velocity) => CameraStage.Current.Shakes.Add(impulseDefinition, position, velocity);

    private bool IsOfWatchedVehicle()
    {
        for (var at = Owner; cameras is null && at is not null; at = at.Parent)
        {
            cameras = at.GetInChildren<VehicleCameraSystem>();
        }

        return cameras is { IsWatched: true };
    }
}
