using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Shows vehicles.</summary>
public sealed class VehicleSceneObjectExportSystem(World world)
    : HcEntitySceneObjectExportSystem<VehicleEntity, VehicleSceneObjectExport>(world, capacity: 10)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() =>
    [
        new InterpolatedTransformExporter(),
        new VehicleSuspensionExporter(),
        new GadgetExporter(),
        new StunnedTargetExporter(),
        new CameraStatusExporter(),
        new VehicleMountExporter(),
        new VehicleMotionExporter(),
        new VehicleActionsExporter(),
        new VehiclePhysicsModifiersExporter(),
        new VehicleVisibilityExporter(),
        new HealthExporter(),
        new VehicleImpactExporter(),
        new VehicleLooksExporter(),
        new VehicleSoundExporter(),
    ];
}

public struct VehicleSceneObjectExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class VehicleVisualPrefabStateFactory : HcVisualPrefabStateFactory<VehicleSceneObjectExportSystem, VehicleEntity>;
