using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Below a vehicle, as part of an effect: its cameras don't turn with it meanwhile, so that its driver sees it spin.</summary>
public sealed class SteadyView : Behaviour
{
    private VehicleCameraSystem? cameras;

    protected override void OnEnable()
    {
        cameras = Owner.GetInParents<VehicleModel>()?.Owner.GetInChildren<VehicleCameraSystem>();
        cameras?.SteadyViews += 1;
    }

    protected override void OnDisable() => cameras?.SteadyViews -= 1;
}
