using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Hides a projectile that has exploded and only waits for the server to take it away.</summary>
public sealed class ProjectileFlightExporter : HcEntitySceneObjectExporter
{
    public override void OnExport() => ExportSceneObject.SetActive(GetComponentData<ProjectileComponent>().LifeTime > 0);
}
