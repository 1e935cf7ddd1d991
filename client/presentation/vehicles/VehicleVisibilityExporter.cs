using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Hides and shows a vehicle. One that is hidden when it is first seen, is hidden at once.</summary>
public sealed class VehicleVisibilityExporter : HcEntitySceneObjectExporter
{
    private VehicleVisibility? visibility;
    private bool isInvisible;

    public override void OnCreate() => visibility = ExportSceneObject.Get<VehicleVisibility>();

    public override void OnExport()
    {
        if (GetComponentData<InvisibleComponent>().Value != isInvisible)
        {
            isInvisible = !isInvisible;
            visibility?.SetVisibility(!isInvisible);
        }
    }
}
