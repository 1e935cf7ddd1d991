/*
 * Binds projectile entities to scene objects, with one exporter for the transform and one for
 * flight sound, impact and hiding. The factory names the same system and entity type, so these
 * declarations have to change together.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Shows projectiles.</summary>
public sealed class ProjectileSceneObjectExportSystem(World world)
    : HcEntitySceneObjectExportSystem<ProjectileEntity, ProjectileSceneObjectExport>(world, capacity: 10, spares: 8)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() =>
        [new InterpolatedTransformExporter(), new ProjectileFlightExporter()];
}

public struct ProjectileSceneObjectExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class ProjectileVisualPrefabStateFactory : HcVisualPrefabStateFactory<ProjectileSceneObjectExportSystem, ProjectileEntity>;
