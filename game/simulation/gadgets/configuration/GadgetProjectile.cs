using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>What a gadget launches, and from where.</summary>
[Authored]
public sealed class GadgetProjectile
{
    /// <summary>The template of the projectile. Without one the gadget acts on its target directly.</summary>
    public Hash128 projectilePrefabGuid;

    /// <summary>About which point of the vehicle the barrel turns.</summary>
    public Vector3 spawnRoot;

    /// <summary>The muzzle, seen from there along the barrel.</summary>
    public Vector3 spawnOffset = new(0, 1, 0);

    /// <summary>How the barrel is turned, in degrees.</summary>
    public Vector3 spawnRotation;

    public GadgetProjectileData.RotationMode rotationMode;

    /// <summary>Whether the barrel stays level when the vehicle climbs.</summary>
    public bool keepBarrelHorizon;

    public GadgetProjectileData ToProjectileData() => new()
    {
        ProjectilePrefabGuid = projectilePrefabGuid,
        SpawnRoot = spawnRoot,
        SpawnOffset = spawnOffset,
        SpawnRotation = Quaternion.FromEuler(spawnRotation),
        RotationType = rotationMode,
        KeepBarrelHorizon = keepBarrelHorizon,
    };
}
