using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Shows things that are knocked about.</summary>
public sealed class PhysicsPropSceneObjectExportSystem(World world)
    : HcEntitySceneObjectExportSystem<PhysicsPropEntity, PhysicsPropSceneObjectExport>(world, capacity: 64)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() => [new InterpolatedTransformExporter(), new KnockSoundExporter()];
}

public struct PhysicsPropSceneObjectExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class PhysicsPropVisualPrefabStateFactory : HcVisualPrefabStateFactory<PhysicsPropSceneObjectExportSystem, PhysicsPropEntity>;
