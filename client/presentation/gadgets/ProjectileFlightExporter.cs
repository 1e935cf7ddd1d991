using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Shows where a projectile ends, and lets one hear it fly and hit. One that has exploded and only waits for the server to take it away, is hidden.</summary>
public sealed class ProjectileFlightExporter : HcEntitySceneObjectExporter
{
    private ProjectileImpact? impact;
    private ProjectileData data = null!;
    private Vector3 position;
    private Vector3 direction;
    private bool hasEnded;
    private (string Gadget, string Flight, string Hit) sounds = ("", "", "");
    private int sound;

    public override void OnCreate()
    {
        (impact, hasEnded) = (ExportSceneObject.Get<ProjectileImpact>(), false);
        var owner = GetComponentData<ProjectileOwner>().Value.entity;
        var gadget = HalcyonSession.EntityManager.TryRead<GadgetComponent>(owner, out var launcher) ? launcher.GadgetData?.Name ?? "" : "";
        sounds = gadget == sounds.Gadget ? sounds : (gadget, $"gadget.{gadget}-flight", $"gadget.{gadget}-hit");
    }

    public override void OnExport()
    {
        ref readonly var projectile = ref GetComponentData<ProjectileComponent>();
        data = projectile.ProjectileData;
        position = GetComponentData<Translation>().Value;
        direction = GetComponentData<Rotation>().Value.Forward();
        if (projectile.LifeTime <= 0 && !hasEnded)
        {
            End(position, projectile.CollidedEntity);
        }

        hasEnded = projectile.LifeTime <= 0;
        Sound();
        ExportSceneObject.SetActive(!hasEnded);
    }

    public override void OnDestroy()
    {
        EndSound();
        if (!hasEnded)
        {
            var (at, hit) = FindEnd();
            End(at, hit);
        }
    }

    /// <summary>A vehicle that was hit lets one hear it by itself.</summary>
    private void End(Vector3 at, Entity hit)
    {
        impact?.Show(at, direction);
        if (!HasComponent<VehicleEntity>(hit))
        {
            Runtime.Current.Sounds.Play(sounds.Hit, at);
        }
    }

    private void Sound()
    {
        if (hasEnded || Runtime.Current.Sounds.Mixer is not { } mixer)
        {
            EndSound();
            return;
        }

        sound = sound == 0 ? Runtime.Current.Sounds.Play(sounds.Flight, position) : sound;
        mixer.Drive(sound, position, 0, 0);
    }

    private void EndSound()
    {
        Runtime.Current.Sounds.Mixer?.Stop(sound);
        sound = 0;
    }

    /// <summary>It went with the tick in which it hit something, so it was last seen up to a tick's way before.</summary>
    private (Vector3 Place, Entity Hit) FindEnd()
    {
        var physics = HalcyonSession.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
        var end = position + (direction * (data.Speed * HalcyonSession.GetTimeComponent().fixedDeltaTime));
        return physics.ColliderCast(data.Collider, position, end, out var hit) ? (hit.Position, hit.Entity) : (end, Entity.Null);
    }
}
