using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Shows drop zones.</summary>
public sealed class CoinDropZoneSceneObjectExportSystem(World world)
    : HcEntitySceneObjectExportSystem<CoinDropZoneEntity, CoinDropZoneSceneObjectExport>(world, capacity: 4)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() => [new InterpolatedTransformExporter(), new HcSessionExporter()];
}

public struct CoinDropZoneSceneObjectExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class CoinDropZoneVisualPrefabStateFactory
    : HcVisualPrefabStateFactory<CoinDropZoneSceneObjectExportSystem, CoinDropZoneEntity>;
