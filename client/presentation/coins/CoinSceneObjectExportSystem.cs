using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Shows coins, which turn on their own while they are free.</summary>
public sealed class CoinSceneObjectExportSystem(World world)
    : HcEntitySceneObjectExportSystem<CoinEntity, CoinSceneObjectExport>(world, capacity: 64, spares: 40)
{
    protected override HcEntitySceneObjectExporter[] CreateExporters() => [new InterpolatedPositionExporter(), new CollectableExporter()];
}

public struct CoinSceneObjectExport : IHcEntitySceneObjectExport
{
    public int Index { get; set; }
}

public sealed class CoinVisualPrefabStateFactory : HcVisualPrefabStateFactory<CoinSceneObjectExportSystem, CoinEntity>;
