using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Shows where a projectile ends. One that has exploded and only waits for the server to take it away, is hidden.</summary>
public sealed class ProjectileFlightExporter : HcEntitySceneObjectExporter
{
    private ProjectileImpact? impact;
    private ProjectileData data = null!;
    private Vector3 position;
    private Vector3 direction;
    private bool hasEnded;

    public override void OnCreate() => (impact, hasEnded) = (ExportSceneObject.Get<ProjectileImpact>(), false);

    public override void OnExport()
    {
        ref readonly var projectile = ref GetComponentData<ProjectileComponent>();
        data = projectile.ProjectileData;
        position = GetComponentData<Translation>().Value;
        direction = GetComponentData<Rotation>().Value.Forward();
        if (projectile.LifeTime <= 0 && !hasEnded)
        {
            impact?.Show(position, direction);
        }

        hasEnded = projectile.LifeTime <= 0;
        ExportSceneObject.SetActive(!hasEnded);
    }

    public override void OnDestroy()
    {
        if (!hasEnded && impact is not null)
        {
            impact.Show(FindEnd(), direction);
        }
    }

    /// <summary>It went with the tick in which it hit something, so it was last seen up to a tick's way before.</summary>
    private Vector3 FindEnd()
    {
        var physics = HalcyonSession.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
        var end = position + (direction * (data.Speed * HalcyonSession.GetTimeComponent().fixedDeltaTime));
        return physics.ColliderCast(data.Collider, position, end, out var hit) ? hit.Position : end;
    }
}
