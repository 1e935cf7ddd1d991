using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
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
    private int sound;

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
        Sound();
        ExportSceneObject.SetActive(!hasEnded);
    }

    public override void OnDestroy()
    {
        EndSound();
        if (!hasEnded && impact is not null)
        {
            impact.Show(FindEnd(), direction);
        }
    }

    private void Sound()
    {
        if (hasEnded || impact is not { flightSound.Length: > 0 } || Runtime.Current.Sounds.Mixer is not { } mixer)
        {
            EndSound();
            return;
        }

        sound = sound == 0 ? Runtime.Current.Sounds.Play(impact.flightSound, position) : sound;
        mixer.Drive(sound, position, 0, 0);
    }

    private void EndSound()
    {
        Runtime.Current.Sounds.Mixer?.Stop(sound);
        sound = 0;
    }

    /// <summary>It went with the tick in which it hit something, so it was last seen up to a tick's way before.</summary>
    private Vector3 FindEnd()
    {
        var physics = HalcyonSession.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
        var end = position + (direction * (data.Speed * HalcyonSession.GetTimeComponent().fixedDeltaTime));
        return physics.ColliderCast(data.Collider, position, end, out var hit) ? hit.Position : end;
    }
}
